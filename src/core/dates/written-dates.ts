import spanish from 'dayjs/locale/es-mx';
import russian from 'dayjs/locale/ru';
import type { Locale } from '#/locales/terms';
import { type DateInput, type Dayjs, dayjs } from './dayjs';

/** How each language writes a date for reading. What is typed or sent keeps one format in all of them. */
const FORMATS = {
  acknowledgement: { en_US: 'MM/DD/YYYY h:mm a', es_MX: 'D MMM YYYY, h:mm a', ru_RU: 'DD.MM.YYYY, H:mm' },
  addendum: { en_US: 'MM/DD/YYYY - h:mm A', es_MX: 'D MMM YYYY, h:mm a', ru_RU: 'DD.MM.YYYY, H:mm' },
  appointment: {
    en_US: 'dddd, MMMM Do [at] h:mm a',
    es_MX: 'dddd D [de] MMMM, h:mm a',
    ru_RU: 'dddd, D MMMM [в] H:mm',
  },
  booking: {
    en_US: 'MMMM Do YYYY [at] h:mm A',
    es_MX: 'D [de] MMMM [de] YYYY, h:mm a',
    ru_RU: 'D MMMM YYYY [в] H:mm',
  },
  calendarDay: { en_US: 'MMMM D, YYYY', es_MX: 'D [de] MMMM [de] YYYY', ru_RU: 'D MMMM YYYY' },
  chatDay: { en_US: 'MMM D h:mm A', es_MX: 'D MMM, h:mm a', ru_RU: 'D MMM, H:mm' },
  chatTime: { en_US: 'h:mm A', es_MX: 'h:mm a', ru_RU: 'H:mm' },
  closingDay: { en_US: 'MMM Do, YYYY', es_MX: 'D MMM YYYY', ru_RU: 'D MMM YYYY' },
  dayAndMonth: { en_US: 'MMM DD', es_MX: 'D MMM', ru_RU: 'D MMM' },
  fullDay: { en_US: 'dddd, MMMM D, YYYY', es_MX: 'dddd D [de] MMMM [de] YYYY', ru_RU: 'dddd, D MMMM YYYY' },
  // Short enough for the column of one weekday.
  gridHour: { en_US: 'ha', es_MX: 'ha', ru_RU: 'H:mm' },
  gridTime: { en_US: 'h:mma', es_MX: 'h:mma', ru_RU: 'H:mm' },
  invitation: {
    en_US: 'ddd, MMMM Do [at] h:mm A',
    es_MX: 'ddd D [de] MMMM, h:mm a',
    ru_RU: 'D MMMM [в] H:mm',
  },
  numericDay: { en_US: 'M/D/YYYY', es_MX: 'D MMM YYYY', ru_RU: 'DD.MM.YYYY' },
  proposal: {
    en_US: 'MMMM Do, YYYY [at] h:mm a',
    es_MX: 'D [de] MMMM [de] YYYY, h:mm a',
    ru_RU: 'D MMMM YYYY [в] H:mm',
  },
  reportRun: { en_US: 'M/D/YYYY [at] h:mma', es_MX: 'D MMM YYYY, h:mm a', ru_RU: 'DD.MM.YYYY [в] H:mm' },
  scheduledCard: { en_US: 'MMM DD [at] h:mm A', es_MX: 'D MMM, h:mm a', ru_RU: 'D MMM [в] H:mm' },
  scheduledRow: { en_US: 'MMM D, h:mm A', es_MX: 'D MMM, h:mm a', ru_RU: 'D MMM, H:mm' },
  shortDay: { en_US: 'M/D/YY', es_MX: 'D MMM YYYY', ru_RU: 'DD.MM.YYYY' },
  submissionDay: { en_US: 'MM/DD/YYYY', es_MX: 'D MMM YYYY', ru_RU: 'DD.MM.YYYY' },
  timeSlot: { en_US: 'h:mma', es_MX: 'h:mm a', ru_RU: 'H:mm' },
  weekday: { en_US: 'dddd', es_MX: 'dddd', ru_RU: 'dddd' },
  upload: { en_US: 'MMM D, YYYY - h:mma', es_MX: 'D MMM YYYY, h:mm a', ru_RU: 'D MMM YYYY, H:mm' },
  visitDay: { en_US: 'MMM D, YYYY', es_MX: 'D MMM YYYY', ru_RU: 'D MMM YYYY' },
  visitRow: { en_US: 'MMM D, YYYY [at] h:mma', es_MX: 'D MMM YYYY, h:mm a', ru_RU: 'D MMM YYYY [в] H:mm' },
} satisfies Record<string, Record<Locale, string>>;

export type DateWording = keyof typeof FORMATS;

// Each stands behind a function, so that only the language in use is loaded. Russian calendars name days by two letters.
const NAMES = {
  en_US: () => 'en',
  es_MX: () => spanish,
  ru_RU: () => ({ ...russian, weekdaysShort: russian.weekdaysMin }),
};

/** The date with that language's names of months, weekdays and spans of time. */
export function inLanguage(locale: Locale, date: DateInput): Dayjs {
  return dayjs(date).locale(NAMES[locale]());
}

export function getDateFormat(locale: Locale, wording: DateWording): string {
  return FORMATS[wording][locale];
}

/** What stands for the parts of a date that is to be typed, where it isn't the format's own letter. */
const PLACEHOLDERS: Record<Locale, Record<string, string>> = {
  en_US: {},
  es_MX: { Y: 'A' },
  ru_RU: { Y: 'Г', M: 'М', D: 'Д', H: 'Ч', S: 'С' },
};

/** How a date is to be typed, in that language's letters: "MM/DD/AAAA". */
export function describeFormat(locale: Locale, format: string): string {
  return format.toUpperCase().replace(/[A-Z]/g, (letter) => PLACEHOLDERS[locale][letter] ?? letter);
}

export function writeDate(locale: Locale, date: DateInput, wording: DateWording): string {
  return inLanguage(locale, date).format(getDateFormat(locale, wording));
}
