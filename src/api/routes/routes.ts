import { addressRoutes } from './address-routes';
import { attachmentRoutes } from './attachment-routes';
import { attendeeRoutes } from './attendee-routes';
import { avatarRoutes } from './avatar-routes';
import { confirmationCodeRoutes } from './confirmation-code-routes';
import { consentRoutes } from './consent-routes';
import { credentialRoutes } from './credential-routes';
import { customerRoutes } from './customer-routes';
import { funFactRoutes } from './fun-fact-routes';
import { insuranceRoutes } from './insurance-routes';
import { medicationRoutes } from './medication-routes';
import { notificationChannelRoutes } from './notification-channel-routes';
import { patientRoutes } from './patient-routes';
import { paymentCardRoutes } from './payment-card-routes';
import { pharmacyRoutes } from './pharmacy-routes';
import { practiceRoutes } from './practice-routes';
import { preferenceRoutes } from './preference-routes';
import { prescriptionRoutes } from './prescription-routes';
import { providerRoutes } from './provider-routes';
import { providerScheduleRoutes } from './provider-schedule-routes';
import { quickVisitRoutes } from './quick-visit-routes';
import { referralRoutes } from './referral-routes';
import { reportRoutes } from './report-routes';
import { sessionRoutes } from './session-routes';
import { signUpRoutes } from './sign-up-routes';
import { triggerRoutes } from './trigger-routes';
import { userRoutes } from './user-routes';
import { userSearchRoutes } from './user-search-routes';
import { videoChatRoutes } from './video-chat-routes';
import { visitBillingRoutes } from './visit-billing-routes';
import { visitListRoutes } from './visit-list-routes';
import { visitRequestRoutes } from './visit-request-routes';
import { visitRoutes } from './visit-routes';
import { visitSummaryRoutes } from './visit-summary-routes';
import { visitTypeRoutes } from './visit-type-routes';

/** Every named route of the main server. */
export const ombrixRoutes = {
  ...addressRoutes,
  ...attachmentRoutes,
  ...attendeeRoutes,
  ...avatarRoutes,
  ...confirmationCodeRoutes,
  ...consentRoutes,
  ...credentialRoutes,
  ...customerRoutes,
  ...funFactRoutes,
  ...insuranceRoutes,
  ...medicationRoutes,
  ...notificationChannelRoutes,
  ...patientRoutes,
  ...paymentCardRoutes,
  ...pharmacyRoutes,
  ...practiceRoutes,
  ...preferenceRoutes,
  ...prescriptionRoutes,
  ...providerRoutes,
  ...providerScheduleRoutes,
  ...quickVisitRoutes,
  ...referralRoutes,
  ...reportRoutes,
  ...sessionRoutes,
  ...signUpRoutes,
  ...triggerRoutes,
  ...userRoutes,
  ...userSearchRoutes,
  ...videoChatRoutes,
  ...visitBillingRoutes,
  ...visitListRoutes,
  ...visitRequestRoutes,
  ...visitRoutes,
  ...visitSummaryRoutes,
  ...visitTypeRoutes,
};
