import { DEFAULT_DATE_FORMAT, getDateWithFormat } from '#/core/dates/dates';
import { type DateInput, type Dayjs, dayjs } from '#/core/dates/dayjs';
import { prettify } from '#/core/utils/text';
import { DEFAULT_LOCALE, type Locale, langTerm } from '#/locales/terms';

/** Russian has three words for a number of years, chosen by its last digits. */
function yearsTerm(count: number) {
  const lastDigit = Math.floor(count / 10) % 10 === 1 ? 0 : count % 10;
  if (lastDigit === 1) return 'age_years_ending_in_one';
  return lastDigit >= 2 && lastDigit <= 4 ? 'age_years_ending_in_two_to_four' : 'age_years';
}

/** A birthday is a day: the time and zone that a server adds must not move it. */
export function toBirthday(birthDate: DateInput): Dayjs {
  return getDateWithFormat(typeof birthDate === 'string' ? birthDate.replace(/T\d.*/, '') : birthDate);
}

/** "34 yrs", "1 month", "20 days". Nothing under one day; a text that is no date comes back as it is. */
export function calculateAge(birthDate: DateInput, locale = DEFAULT_LOCALE): string | undefined {
  const born = toBirthday(birthDate);
  if (!born.isValid()) return typeof birthDate === 'string' ? birthDate : undefined;

  for (const unit of ['year', 'month', 'day'] as const) {
    const count = dayjs().diff(born, unit);
    if (count === 1) return langTerm(locale, `age_one_${unit}`);
    if (count > 1) return langTerm(locale, unit === 'year' ? yearsTerm(count) : `age_${unit}s`, { count });
  }
  return undefined;
}

/** "Female, 34 yrs", or whichever of the two is known. */
export function describeGenderAndAge(
  person: { gender?: string | null; dob?: DateInput } | null | undefined,
  locale: Locale,
): string {
  const gender = person?.gender?.toLowerCase() ?? '';
  const word = gender === 'male' || gender === 'female' ? langTerm(locale, gender) : prettify(gender);
  return [word, person?.dob && calculateAge(person.dob, locale)].filter(Boolean).join(', ');
}

/** "07/23/1988", or '' for no date. */
export function formatBirthDate(birthDate: DateInput): string {
  const born = toBirthday(birthDate);
  return born.isValid() ? born.format(DEFAULT_DATE_FORMAT) : '';
}
