import { joinTables } from '#/core/utils/records';
import type { LocaleRecord } from '#/framework/terms/term-types';
import type { EnglishTerms } from '#/locales/en-us/locale';
import { termsAToB } from './a-b';
import { termsCToD } from './c-d';
import { termsEToH } from './e-h';
import { termsIToM } from './i-m';
import { termsNToP } from './n-p';
import { termsQToS } from './q-s';
import { termsTToV } from './t-v';
import { termsWToZ } from './w-z';

export const ruRU: LocaleRecord<EnglishTerms> = {
  currancy: '₽',
  name: 'Russian (RU)',
  radix: ',',
  thousands: '.',
  terms: joinTables(
    {
      '@qv/alert': 'Внимание',
      '@qv/confirm': 'Подтверждение',
      '@qv/no': 'Нет',
      '@qv/okay': 'ОК',
      '@qv/yes': 'Да',
    },
    termsAToB,
    termsCToD,
    termsEToH,
    termsIToM,
    termsNToP,
    termsQToS,
    termsTToV,
    termsWToZ,
  ),
};
