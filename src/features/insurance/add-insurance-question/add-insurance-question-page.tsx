import type { HealthRecordReference } from '#/api/vault/health-records';
import type { ResolveArgs } from '#/component/store-binding';
import { wasPolicyWritten } from '#/core/domain/insurance';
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
      /** What a "No" is said about: nothing, or what the patient has come back from. */
      private policyAtOpening?: InsuranceData;

      override resolveState(args: ResolveArgs) {
        const user = args.selectors.getCurrentUser(args.state);
        return { ...super.resolveState(args), subject: isDependentUser(user) ? user : undefined };
      }

      override componentMounting(): void {
        super.componentMounting();
        this.policyAtOpening = this.getStore(({ state, selectors }) =>
          selectors.getUserInsurance(state, selectors.getCurrentUserID(state)),
        );
      }

      override getPageHeaderProps(...overrides: (SlateHeaderProps | null | undefined)[]): SlateHeaderProps {
        const own: SlateHeaderProps = {
          pageIcon: 'insurance-card',
          pageTitle: this.langTerm('would_you_like_to_add_insurance'),
          pageDescription: this.langTerm('insurance_saves_money_on_visit'),
        };
        return super.getPageHeaderProps(own, this.props, ...overrides);
      }

      /** False where another device has added a policy since the question was asked: that stays. */
      async updateInsuranceAction(
        healthRecord: HealthRecordReference | undefined,
        insurance: InsuranceData,
      ): Promise<boolean> {
        const options = { awaitingState: false, seen: { insurance: this.policyAtOpening } } as const;
        const written = (await this.updateHealthDocument(healthRecord, { insurance }, options))?.insurance;
        return !written || wasPolicyWritten(written, insurance);
      }

      override async onNo(): Promise<void> {
        const services = { app: this.getApp(), store: this.getStore() };
        const userID = services.store.selectors.getCurrentUserID(services.store.getState());
        const record = findPatientRecord(services, userID);
        const isDeclined = await this.runDataAction('updateInsurance', record, { no_insurance: true });
        const message = this.langTerm('insurance_added_meanwhile');
        const toast = isDeclined ? undefined : ({ type: 'warning', message } as const);
        await this.navigateTo({ page: 'EnrollmentSuccessPage', reset: true, toast });
      }

      /** Forced, because somebody who said no before has nothing left to fill in. */
      override onYes(): Promise<unknown> {
        return this.navigateNext({ force: true });
      }
    },
);
