import type { ReactNode } from 'react';
import type { ResolveArgs } from '#/component/store-binding';
import type { UserRecord } from '#/core/records/user';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { PatientRow } from '#/ui/people/patient-row/patient-row';
import { InsurancePage } from '../insurance-page/insurance-page';

const entry = {
  parentPage: InsurancePage.getPageComponent('account'),
  area: 'visitHistory',
  title: { term: 'insurance' },
  about: 'visit',
  props: { review: true },
} satisfies PageEntry;

/** The policy of the visit's patient, to read and to have checked once more. */
export const ReviewInsuranceInformationPage = pageFactory(
  'ReviewInsuranceInformationPage',
  { navigation: { visitHistory: entry, visit: entry } },
  ({ Parent }) =>
    class ReviewInsuranceInformationPage extends Parent {
      override getUser({ state, selectors }: Pick<ResolveArgs, 'state' | 'selectors'>): UserRecord | undefined {
        return selectors.getCurrentVisitPatient(state);
      }

      /** A link may ask for another mode, in which the patient would agree to something. */
      override renderMode(): ReactNode {
        const user = this.getState('user');
        return (
          <>
            {user && <PatientRow patient={user} />}
            {this.renderInsuranceFormMode()}
          </>
        );
      }

      /** Nothing is stored or agreed to in the patient's name. */
      override async onSaveInsuranceData(): Promise<void> {
        const form = this.insuranceForm.current;
        const outcome = form?.hasPolicy() ? await this.checkPolicy(form) : undefined;
        if (this.hasBeenLeft()) return;
        if (outcome && !outcome.success) this.showRefusal(outcome);
        else await this.navigateBack();
      }
    },
);
