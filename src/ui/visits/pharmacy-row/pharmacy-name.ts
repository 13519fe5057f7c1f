import { regExpEscape } from '#/core/utils/text';

/** Applied before the letter case is changed. Where two could match at one place, the earlier wins. */
const ABBREVIATIONS = {
  co: 'Co.',
  hos: 'Hospital',
  hosp: 'Hospital',
  hsptl: 'Hospital',
  hspt: 'Hospital',
  carlecliniccurtisrd: 'Carle Clinic Curtis Rd',
  carleclinic: 'Carle Clinic',
  carlefoundation: 'Carle Foundation',
  louisvillespecialty: 'Louisville Specialty',
  staffonly: 'Staff Only',
  ctryside: 'Countryside',
  southw: 'sw',
  pharm: 'Pharmacy',
  'a-1': 'A1',
  'community a walgreens': 'Community, A Walgreens',
  'community,a walgreens': 'Community, A Walgreens',
  'community walgreens': 'Community, A Walgreens',
  cmty: 'Community',
  comm: 'Community',
  hlth: 'Health',
  centr: 'Center',
  cntr: 'Center',
  mem: 'Memorial',
  ftlauderdale: 'Fort Lauderdale',
  cor: 'Corner of',
  walgreen: 'Walgreens',
  'wal-mart': 'Walmart',
  'well care': 'WellCare',
  'the modern chemist 62, llc': 'The Modern Chemist @ Water St',
  'the modern chemist/': 'The Modern Chemist @ ',
  '2ndav': '2nd Ave',
  barnabashealthretailpharm: 'Barnabas Health Retail Pharmacy',
  hearthospitalpharmacy: 'Heart Hospital Pharmacy',
};

/** Applied last: what the general rules get wrong. */
const SPELLINGS = {
  of: 'of',
  alliancerx: 'AllianceRX',
  'community, walgreens': 'Community, A Walgreens',
  "'s": "'s",
  aids: 'AIDs',
  familymeds: 'FamilyMeds',
  fedex: 'FedEx',
  'corner of of': 'Corner of',
  'wellcare pharmacy': 'WellCare Pharmacy',
  vcuhs: 'VCUHS',
  'u save it': 'U-Save-It',
  'u save': 'U-Save',
  'tampa fam.health centers': 'Tampa Family Health Center',
  blvd: 'Blvd',
  rd: 'Rd',
};

const PROTECTED_WORD = /^([A-Z]{2}|CVS|3D|UMD|CHE|POB|OSU)$/;
const NUMBER = /(#\s*|\s*)\d[\d\\/-]*(?=\s|\b)/;

function wordReplacer(table: Record<string, string>): (text: string) => string {
  const toPattern = (key: string) =>
    `${/^\w/.test(key) ? '\\b' : ''}${regExpEscape(key)}${/\w$/.test(key) ? '\\b' : ''}`;
  const pattern = new RegExp(Object.keys(table).map(toPattern).join('|'), 'gi');
  return (text) => text.replace(pattern, (found) => table[found.toLowerCase()] ?? found);
}

const expandAbbreviations = wordReplacer(ABBREVIATIONS);
const correctSpellings = wordReplacer(SPELLINGS);

function toTitleCase(text: string): string {
  // A brand such as FamilyMeds is only looked for in the first long word.
  const firstLongWord = /\w{4,}/.exec(text);
  return text.replace(/[\w\u00c0-\u024f]+/g, (word, position: number) => {
    const isBrand = position === firstLongWord?.index && /[a-z][A-Z]/.test(word);
    return isBrand || PROTECTED_WORD.test(word) ? word : word.charAt(0).toUpperCase() + word.slice(1).toLowerCase();
  });
}

/** The first number, unless the name begins with it or is of the chain that names its stores by their street. */
function takeStoreNumber(text: string): [rest: string, storeNumber: string] {
  const found = NUMBER.exec(text);
  if (!found || found.index === 0 || /rite aid/i.test(text)) return [text, ''];
  return [text.replace(NUMBER, ' '), found[0].replace(/[^\d-]/g, '').replace(/^-+|-+$/g, '')];
}

function capitalizeInitials(text: string): string {
  return text.replace(/\b[^\W\daeiouy]{2,4}\b/gi, (word) => (word.toLowerCase() === 'st' ? 'St' : word.toUpperCase()));
}

function tidySpacing(text: string): string {
  return text
    .replace(/\s*@\s*/g, ' @ ')
    .replace(/\sat\s/gi, ' @ ')
    .replace(/\sco\.+\s/gi, ' Co. ')
    .replace(/(\S)-(?=\s)/g, '$1 -')
    .replace(/(\s)-(?=\S)/g, '$1- ');
}

/** Makes a readable name of the directory's: "CVS/PHARMACY #1234" becomes "CVS/Pharmacy (1234)". */
export function pharmacyNameFormatter(name: string): string {
  const expanded = expandAbbreviations(name)
    .replace(/RITE\sAID[\s-]+/gi, 'RITE AID @ ')
    .replace(/([a-z])Pharmacy/g, '$1 Pharmacy');
  const [rest, storeNumber] = takeStoreNumber(toTitleCase(expanded).replace(/\W+do\s+not\s+use\W+/gi, ' '));
  const trimmed = rest.replace(/^[^\w\u00c0-\u024f]+|[^\w\u00c0-\u024f)]+$/g, '').replace(/\s+/g, ' ');
  const tidy = tidySpacing(correctSpellings(capitalizeInitials(trimmed)));
  return storeNumber ? `${tidy} (${storeNumber})` : tidy;
}
