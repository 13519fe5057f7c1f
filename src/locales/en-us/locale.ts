import { joinTables } from '#/core/utils/records';
import type { LocaleRecord } from '#/framework/terms/term-types';
import { termsAToB } from './a-b';
import { termsCToD } from './c-d';
import { termsEToH } from './e-h';
import { termsIToM } from './i-m';
import { termsNToP } from './n-p';
import { numberWords } from './number-words';
import { termsQToS } from './q-s';
import { termsTToV } from './t-v';
import { termsWToZ } from './w-z';

const terms = joinTables(
  {
    '@qv/alert': 'Alert',
    '@qv/confirm': 'Confirm',
    '@qv/no': 'No',
    '@qv/okay': 'Okay',
    '@qv/yes': 'Yes',
  },
  termsAToB,
  termsCToD,
  termsEToH,
  termsIToM,
  termsNToP,
  termsQToS,
  termsTToV,
  termsWToZ,
);

export type EnglishTerms = typeof terms;

export const enUS: LocaleRecord<EnglishTerms> = {
  currancy: '$',
  name: 'English (US)',
  numberCombinator: '',
  numbers: numberWords,
  radix: '.',
  thousands: ',',
  terms,
};
