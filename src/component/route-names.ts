/** Every flow that a route may name. */
const FLOW_NAMES = [
  'account',
  'addDependent',
  'addDependentMyAccount',
  'addMedication',
  'addSupply',
  'advocateHome',
  'attendee',
  'auth',
  'confirmVisit',
  'createQuickVisit',
  'debug',
  'demo',
  'editMedication',
  'editSupply',
  'editVisit',
  'enrollment',
  'notSupported',
  'onboarding',
  'patientHome',
  'practiceOrgs',
  'preAuth',
  'prescribe',
  'providerHome',
  'requestVisit',
  'requestVisitInsurance',
  'scheduleVisit',
  'setNewPassword',
  'shopping-cart',
  'updateDependent',
  'visit',
  'visitHistory',
  'whoAreYou',
] as const;

/** Every page that a route may name. */
const PAGE_NAMES = [
  // Signing in
  'ForgotPasswordPage',
  'LoginPage',
  'MobileNotSupportedPage',
  'NotBelongToPracticePage',
  'RegistrationPage',
  'SetNewPasswordPage',
  'UnlockConfirmCodePage',
  'UnlockPromptPage',
  'UnlockRequestCodePage',
  'UnlockSuccessPage',
  // Enrollment
  'AddDependentPage',
  'ChangeTimezonePage',
  'DependentQuestionPage',
  'EnrollmentSuccessPage',
  'GroupAddQuestionPage',
  'GroupConfirmPage',
  'GroupSelectPage',
  'MFAConfirmCodePage',
  'MFARequestCodePage',
  'OnboardCompletedPage',
  'PatientAddressPage',
  'PersonalInfoPage',
  'PracticeConfirmPage',
  'PracticeInfoPage',
  'SelectPracticePage',
  'UserAvatarPage',
  'UserWelcomePage',
  'VerifyLocationPage',
  // Requesting a visit
  'ChoosePatientPage',
  'JoinAppointmentPage',
  'ScheduleVisitPage',
  'SelectProviderPage',
  'UpcomingVisitPage',
  'VisitConfirmationPage',
  'VisitConfirmationSuccessPage',
  'VisitDetailsPage',
  'VisitTypePage',
  // The visit and its guests
  'AttendeeDenyPage',
  'AttendeeErrorPage',
  'AttendeeJoinPage',
  'AttendeeThanksPage',
  'AttendeeWaitingPage',
  'QuickVisitProviderSelectAttendeePage',
  'VideoChatPage',
  'VideoPermissionsNoticePage',
  'WhoAreYouPage',
  // The provider's workspace
  'AdvocateNewPatientPage',
  'MyPatientsPage',
  'PatientNextPage',
  'SchedulerPage',
  'VisitHistoryPage',
  'VisitInfoPage',
  'VisitSummaryPage',
  'VisitSurveyPage',
  'WaitingRoomPage',
  // Health history
  'FamilyHistoryPage',
  'FamilyHistoryQuestionPage',
  'GeneralAllergiesPage',
  'GeneralAllergiesQuestionPage',
  'MedicalConditionsPage',
  'MedicalConditionsQuestionPage',
  'MedicationAllergiesPage',
  'MedicationAllergiesQuestionPage',
  'MedicationsPage',
  'MedicationsQuestionPage',
  'MiscQuestionsPage',
  'PatientChartPage',
  'ProceduresPage',
  'ProceduresQuestionPage',
  // Chart and prescribing
  'AttachmentsPage',
  'ChartingPage',
  'EditPrescriptionPage',
  'PharmacySearchPage',
  'PrescribeSummaryPage',
  // Account, billing and insurance
  'AddInsuranceQuestionPage',
  'BillingPage',
  'BillingSkipChargingPage',
  'BillingSuccessPage',
  'CreditCardPage',
  'HelpPage',
  'InsurancePage',
  'MyAccountPage',
  'ReviewInsuranceInformationPage',
  'SettingsPage',
  'UseInsuranceQuestionPage',
  // For developers
  'DebugPage',
] as const;

/** Developers add pages to the demo as they need them. */
const DEMO_PAGE = /^[A-Z]\w*DemoPage$/;

/** The flows by which a patient asks for a visit, changes or confirms it. */
export const REQUEST_FLOWS = /^(request|schedule|confirm|edit)Visit$/;

export type FlowName = (typeof FLOW_NAMES)[number];
export type PageName = (typeof PAGE_NAMES)[number] | `${string}DemoPage`;

/** For names that come from outside, as in a link. */
export function isFlowName(name: unknown): name is FlowName {
  return FLOW_NAMES.some((known) => known === name);
}

export function isPageName(name: unknown): name is PageName {
  return PAGE_NAMES.some((known) => known === name) || (typeof name === 'string' && DEMO_PAGE.test(name));
}

/** Tests a flow's or page's name against a whole name or a pattern. */
export function nameMatches(name: string | undefined, wanted: string | RegExp): boolean {
  if (name === undefined) return false;
  return typeof wanted === 'string' ? name === wanted : name.search(wanted) >= 0;
}
