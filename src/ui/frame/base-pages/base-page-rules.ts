import type { FlowName } from '#/component/route-names';

const BY_PAGE_TYPE = {
  account: 'AccountBasePage',
  auth: 'AuthBasePage',
  enrollment: 'EnrollmentBasePage',
  notice: 'AccountFullPageNoticeBasePage',
  'patient-home': 'PatientHomeBasePage',
  prescribe: 'PrescribeBasePage',
  'provider-home': 'PatientHomeBasePage',
  question: 'AccountQuestionBasePage',
  summary: 'SummaryBasePage',
  visit: 'VisitBasePage',
  'visit-details': 'VisitDetailsBasePage',
} as const;

const BY_PAGE_TYPE_IN_ENROLLMENT = {
  ...BY_PAGE_TYPE,
  notice: 'EnrollmentFullPageNoticeBasePage',
  question: 'EnrollmentQuestionBasePage',
} as const;

const BY_FLOW = {
  auth: 'AuthBasePage',
  enrollment: 'EnrollmentBasePage',
  onboarding: 'EnrollmentBasePage',
  patientHome: 'PatientHomeBasePage',
  prescribe: 'PrescribeBasePage',
  providerHome: 'ProviderHomeBasePage',
  visit: 'VisitBasePage',
} as const;

export type PageType = keyof typeof BY_PAGE_TYPE;

/** The base page of an entry without a `parentPage`: by its page type, else by its flow. */
export function chooseBasePageName(flow: FlowName, pageType: PageType | undefined): string {
  if (pageType) return (flow === 'enrollment' ? BY_PAGE_TYPE_IN_ENROLLMENT : BY_PAGE_TYPE)[pageType];
  const byFlow: Partial<Record<FlowName, string>> = BY_FLOW;
  return byFlow[flow] ?? 'AccountBasePage';
}

/** `chooseBasePageName` for the compiler. */
export type BasePageName<Flow, Entry> = Entry extends { pageType: infer Type extends PageType }
  ? (Flow extends 'enrollment' ? typeof BY_PAGE_TYPE_IN_ENROLLMENT : typeof BY_PAGE_TYPE)[Type]
  : Flow extends keyof typeof BY_FLOW
    ? (typeof BY_FLOW)[Flow]
    : 'AccountBasePage';
