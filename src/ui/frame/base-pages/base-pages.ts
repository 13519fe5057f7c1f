import { AccountBasePage } from './account-base-page';
import { AuthBasePage } from './auth-base-page';
import { BasePage } from './base-page';
import { EnrollmentBasePage } from './enrollment-base-page';
import { AccountFullPageNoticeBasePage, EnrollmentFullPageNoticeBasePage } from './full-page-notice-base-page';
import { OnboardingBasePage } from './onboarding-base-page';
import { PatientHomeBasePage } from './patient-home-base-page';
import { PrescribeBasePage } from './prescribe-base-page';
import { ProviderHomeBasePage } from './provider-home-base-page';
import { AccountQuestionBasePage, EnrollmentQuestionBasePage } from './question-base-page';
import { SummaryBasePage } from './summary-base-page';
import { VisitBasePage } from './visit-base-page';
import { VisitDetailsBasePage } from './visit-details-base-page';

/**
 * The base pages by name, each behind a function so that it is loaded with its first page. To add one, make it with
 * `componentFactory` and name it here: the rules know its place.
 */
export const BasePages = {
  AccountBasePage: () => AccountBasePage,
  AccountFullPageNoticeBasePage: () => AccountFullPageNoticeBasePage,
  AccountQuestionBasePage: () => AccountQuestionBasePage,
  AuthBasePage: () => AuthBasePage,
  BasePage: () => BasePage,
  EnrollmentBasePage: () => EnrollmentBasePage,
  EnrollmentFullPageNoticeBasePage: () => EnrollmentFullPageNoticeBasePage,
  EnrollmentQuestionBasePage: () => EnrollmentQuestionBasePage,
  OnboardingBasePage: () => OnboardingBasePage,
  PatientHomeBasePage: () => PatientHomeBasePage,
  PrescribeBasePage: () => PrescribeBasePage,
  ProviderHomeBasePage: () => ProviderHomeBasePage,
  SummaryBasePage: () => SummaryBasePage,
  VisitBasePage: () => VisitBasePage,
  VisitDetailsBasePage: () => VisitDetailsBasePage,
};
