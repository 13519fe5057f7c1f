import { DEFAULT_DATE_FORMAT, getDateWithFormat } from '#/core/dates/dates';
import { type DateInput, dayjs } from '#/core/dates/dayjs';

const AGE_UNITS = [
  ['year', 'yr'],
  ['month', 'month'],
  ['day', 'day'],
] as const;

/** "34 yrs", "1 month", "20 days". Nothing under one day; a text that is no date comes back as it is. */
export function calculateAge(birthDate: DateInput): string | undefined {
  const born = getDateWithFormat(birthDate);
  if (!born.isValid()) return typeof birthDate === 'string' ? birthDate : undefined;

  for (const [unit, word] of AGE_UNITS) {
    const count = dayjs().diff(born, unit);
    if (count >= 1) return `${count} ${word}${count > 1 ? 's' : ''}`;
  }
  return undefined;
}

/** "07/23/1988", or '' for no date. A birth date is a day: the time and zone that a server adds must not move it. */
export function formatBirthDate(birthDate: DateInput): string {
  const day = typeof birthDate === 'string' ? birthDate.replace(/T\d.*/, '') : birthDate;
  const born = getDateWithFormat(day);
  return born.isValid() ? born.format(DEFAULT_DATE_FORMAT) : '';
}
