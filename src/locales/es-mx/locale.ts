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

export const esMX: LocaleRecord<EnglishTerms> = {
  currancy: '$',
  name: 'Español (Mexico)',
  radix: '.',
  thousands: ',',
  terms: joinTables(
    {
      '@qv/alert': 'Aviso',
      '@qv/confirm': 'Confirmar',
      '@qv/no': 'No',
      '@qv/okay': 'Aceptar',
      '@qv/yes': 'Sí',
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
