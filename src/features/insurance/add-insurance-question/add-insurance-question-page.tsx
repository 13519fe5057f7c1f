import type { HealthRecordReference } from '#/api/vault/health-records';
import type { ResolveArgs } from '#/component/store-binding';
import { isDependentUser } from '#/core/domain/roles';
import type { InsuranceData } from '#/core/records/insurance';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { findPatientRecord } from '#/ui/people/patient-insurance';
import type { SlateHeaderProps } from '#/ui/toolkit/layout/slate/slate';
import { insuranceShouldMountFactory } from '../insurance-should-mount';

const entry = {
  pageType: 'question',
  area: 'insurance',
  title: { term: 'insurance' },
  hasSideMenu: true,
  step: { caption: 'insurance', visible: insuranceShouldMountFactory(false, true) },
  shouldMount: insuranceShouldMountFactory(false),
  next: { page: 'InsurancePage', props: { mode: 'insuranceForm' } },
} satisfies PageEntry;

const forDependent = { ...entry, steps: false } satisfies PageEntry;

export const AddInsuranceQuestionPage = pageFactory(
  'AddInsuranceQuestionPage',
  {
    navigation: {
      enrollment: entry,
      addDependent: forDependent,
      addDependentMyAccount: forDependent,
      updateDependent: forDependent,
    },
  },
  ({ Parent }) =>
    class AddInsuranceQuestionPage extends Parent {
      override resolveState(args: ResolveArgs) {
        const user = args.selectors.getCurrentUser(args.state);
        return { ...super.resolveState(args), subject: isDependentUser(user) ? user : undefined };
      }

      override getPageHeaderProps(...overrides: (SlateHeaderProps | null | undefined)[]): SlateHeaderProps {
        const own: SlateHeaderProps = {
          pageIcon: 'insurance-card',
          pageTitle: this.langTerm('would_you_like_to_add_insurance'),
          pageDescription: this.langTerm('insurance_saves_money_on_visit'),
        };
        return super.getPageHeaderProps(own, this.props, ...overrides);
      }

      async updateInsuranceAction(
        healthRecord: HealthRecordReference | undefined,
        insurance: InsuranceData,
      ): Promise<void> {
        await this.updateHealthDocument(healthRecord, { insurance }, { awaitingState: false });
      }

      override async onNo(): Promise<void> {
        const services = { app: this.getApp(), store: this.getStore() };
        const userID = services.store.selectors.getCurrentUserID(services.store.getState());
        await this.runDataAction('updateInsurance', findPatientRecord(services, userID), { no_insurance: true });
        await this.navigateTo({ page: 'EnrollmentSuccessPage', reset: true });
      }

      /** Forced, because somebody who said no before has nothing left to fill in. */
      override onYes(): Promise<unknown> {
        return this.navigateNext({ force: true });
      }
    },
);
