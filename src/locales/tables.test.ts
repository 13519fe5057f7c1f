import type { TermTable } from '#/framework/terms/term-types';
import { enUS } from './en-us';
import { esMX } from './es-mx';
import { ruRU } from './ru-ru';

const UPLOAD_PARAMETERS = ['fileName', 'fullName', 'uploadedAt'];
/** Between them, these sets of given parameters reach every text of the terms that choose among several. */
const GIVEN = [[], ['field', 'mobile'], ['fullName'], ['uploadedAt'], ['fullName', 'uploadedAt'], UPLOAD_PARAMETERS];

function textsOf(term: TermTable[string]): string[] {
  if (typeof term === 'string') return [term];
  return GIVEN.map((given) =>
    term({
      format: (text) => text,
      hasParams: (...names) => names.every((name) => given.includes(name)),
      params: { mobile: given.includes('mobile') },
    }),
  ).filter((text) => typeof text === 'string');
}

/** What callers rely on in a text: its placeholders, its links, and the blanks by which it is joined to others. */
function shapeOf(text: string) {
  return {
    placeholders: text.match(/\{[^}]*\}/g)?.sort(),
    links: text.match(/href="[^"]*"/g),
    blanks: [text.startsWith(' '), text.endsWith(' ')],
    empty: text === '',
  };
}

function shapesOf(table: TermTable) {
  return Object.fromEntries(Object.entries(table).map(([key, term]) => [key, textsOf(term).map(shapeOf)]));
}

describe('term tables', () => {
  const english = shapesOf(enUS.terms);

  it('has Spanish for every English term, with the same placeholders', () => {
    // Here the item opens the Spanish text, so it takes a capital.
    const saved_item_title = textsOf(() => '{^itemName}').map(shapeOf);
    expect(shapesOf(esMX.terms)).toEqual({ ...english, saved_item_title });
  });

  it('has Russian for every English term, with the same placeholders', () => {
    expect(shapesOf(ruRU.terms)).toEqual(english);
  });

  it('leaves nothing but names in English for who reads Russian', () => {
    const isLatin = (text: string) => /[a-z]/i.test(text.replace(/\{.*?\}/g, '')) && !/[а-яё]/i.test(text);
    const latin = Object.entries(ruRU.terms).filter(([, term]) => textsOf(term).some(isLatin));
    expect(latin.map(([key]) => key)).toEqual(['cvc', 'facebook', 'tessor', 'twitter', 'youtube']);
  });

  it('has no placeholder in a plain text, where nothing would fill it', () => {
    const unfilled = Object.entries(enUS.terms).filter(([, term]) => typeof term === 'string' && term.includes('{'));
    expect(unfilled).toEqual([]);
  });
});
