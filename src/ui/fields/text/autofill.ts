import { Platform, type TextInputProps } from 'react-native';

const NAME_PATTERNS: [RegExp, string][] = [
  [/fname|first.?name|name.?first|given.?name|name.?given/i, 'given-name'],
  [/lname|last.?name|name.?last|family.?name|name.?family/i, 'family-name'],
  [/mname|middle.?name|name.?middle|additional.?name|name.?additional/i, 'additional-name'],
  [/line1|address1/i, 'address-line1'],
  [/line2|address2/i, 'address-line2'],
  [/city/i, 'address-level2'],
  [/state/i, 'address-level1'],
  [/country/i, 'country'],
  [/zip|postal/i, 'postal-code'],
  [/dob|birth/i, 'bday'],
  [/gender|sex/i, 'sex'],
  [/tel|phone|mobile|cell/i, 'tel'],
];

const KNOWN_NAMES = new Set([
  ...NAME_PATTERNS.map(([, name]) => name),
  'name',
  'email',
  'username',
  'current-password',
  'new-password',
  'one-time-code',
  'cc-name',
  'cc-number',
  'cc-exp',
  'cc-csc',
]);

/** React Native's own table has the region and the locality for the two address lines. */
const ANDROID_NAMES: Record<string, string> = {
  'address-line1': 'street-address',
  'address-line2': 'postal-address-extended',
  'address-level1': 'postal-address-region',
  'address-level2': 'postal-address-locality',
};

/** The HTML standard's autofill name for what a field's name suggests, else the name itself. */
export function getNameFromField(field = ''): string {
  return NAME_PATTERNS.find(([pattern]) => pattern.test(field))?.[1] ?? field;
}

/** Off for a name that autofill doesn't know, so that no answer to a health question is remembered and offered. */
export function toAutoComplete(name: string): TextInputProps['autoComplete'] {
  if (!KNOWN_NAMES.has(name)) return 'off';
  // The input takes more of the standard's names than its type lists.
  return ((Platform.OS === 'android' && ANDROID_NAMES[name]) || name) as TextInputProps['autoComplete'];
}
