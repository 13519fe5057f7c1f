import type { Area } from './area';
import { errorReportsArea } from './error-reports/error-reports';
import { outboxArea } from './outbox/outbox';
import { practicesArea } from './practices/routes';
import { providersArea } from './providers/routes';
import { pushArea } from './push/routes';
import { sessionArea } from './session/routes';
import { testSwitchesArea } from './test-switches/routes';
import { usersArea } from './users/routes';
import { visitTypesArea } from './visit-types/routes';
import { visitsArea } from './visits/routes';

/** Seeds run in this order. */
export const AREAS: readonly Area[] = [
  testSwitchesArea,
  outboxArea,
  errorReportsArea,
  pushArea,
  sessionArea,
  practicesArea,
  usersArea,
  providersArea,
  visitTypesArea,
  visitsArea,
];
