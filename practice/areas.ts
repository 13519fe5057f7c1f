import { analyticsArea } from './analytics/analytics-area';
import type { Area } from './area';
import { billingArea } from './billing/billing-area';
import { biographiesArea } from './biographies/biographies-area';
import { cardsArea } from './cards/cards-area';
import { chartsArea } from './charts/charts-area';
import { chatArea } from './chat/chat-area';
import { errorReportsArea } from './error-reports/error-reports';
import { guestsArea } from './guests/guests-area';
import { healthHistoryArea } from './health-history/health-history-area';
import { insuranceArea } from './insurance/insurance-area';
import { notificationChannelsArea } from './notification-channels/notification-channels';
import { outboxArea } from './outbox/outbox';
import { pharmaciesArea } from './pharmacies/pharmacies-area';
import { placesArea } from './places/places-area';
import { practicesArea } from './practices/routes';
import { prescriptionsArea } from './prescriptions/prescriptions-area';
import { providersArea } from './providers/routes';
import { pushArea } from './push/routes';
import { quickVisitsArea } from './quick-visits/quick-visits-area';
import { recordMatchArea } from './record-match/record-match';
import { reportsArea } from './reports/reports-area';
import { sessionArea } from './session/routes';
import { testSwitchesArea } from './test-switches/routes';
import { usersArea } from './users/routes';
import { vaultArea } from './vault/vault-area';
import { videoArea } from './video/routes';
import { visitTypesArea } from './visit-types/routes';
import { visitsArea } from './visits/routes';
import { websiteArea } from './website/routes';

/** Seeds run in this order. */
export const AREAS: readonly Area[] = [
  testSwitchesArea,
  outboxArea,
  errorReportsArea,
  pushArea,
  vaultArea,
  cardsArea,
  placesArea,
  analyticsArea,
  websiteArea,
  sessionArea,
  practicesArea,
  usersArea,
  notificationChannelsArea,
  biographiesArea,
  recordMatchArea,
  healthHistoryArea,
  pharmaciesArea,
  insuranceArea,
  providersArea,
  visitTypesArea,
  visitsArea,
  chartsArea,
  prescriptionsArea,
  billingArea,
  videoArea,
  chatArea,
  quickVisitsArea, // tells the guests of a visit's end before the next cuts them off
  guestsArea,
  reportsArea,
];
