/*
 * Builds the list of countries once, on loading, from the library's English names, and looks names
 * up in it by exact code.
 */
import english from 'i18n-iso-countries/langs/en.json';
import { sortItemsByKey } from '#/core/utils/lists';

export interface Country {
  /** The ISO 3166-1 alpha-2 code. */
  country: string;
  name: string;
}

/**
 * An entry may hold one name or several: flattening takes the first either way.
 */
export const countryList: Country[] = sortItemsByKey(
  'name',
  Object.entries(english.countries).map(([country, names]) => ({ country, name: [names].flat()[0] ?? country })),
);

export function getCountryName(code: string | null | undefined): string | undefined {
  return countryList.find(({ country }) => country === code)?.name;
}
