import { getDateWithFormat } from '#/core/dates/dates';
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
