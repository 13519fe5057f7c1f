import type { ReactNode } from 'react';
import type { ResolveArgs } from '#/component/store-binding';
import { AccountBasePage } from '#/ui/frame/base-pages/account-base-page';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { PatientRow } from '#/ui/people/patient-row/patient-row';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { inBillingFlows } from '../billing-flows';
import { BillingFragment } from '../billing-fragment/billing-fragment';

/** Charges the patient of a finished visit, or leads on to the reason for not doing so. */
export const BillingPage = pageFactory(
  'BillingPage',
  {
    navigation: inBillingFlows({
      // The keypad is higher than a small screen, so the page scrolls in every flow.
      parentPage: AccountBasePage,
      next: { page: 'BillingSkipChargingPage' },
      hasSideMenu: false,
    }),
  },
  ({ Parent }) =>
    class BillingPage extends Parent {
      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), patient: args.selectors.getCurrentVisitPatient(args.state) };
      }

      private async goOn(skipPayment: boolean): Promise<void> {
        const { dispatch, actions } = this.getStore();
        await dispatch(actions.updateSessionVisitSkipPayment(skipPayment));
        await this.navigateNext();
      }

      onCharge(): Promise<void> {
        return this.goOn(false);
      }

      onSkipPayment(): Promise<void> {
        return this.goOn(true);
      }

      override render(): ReactNode {
        const { patient } = this.getState();
        return super.render(
          <ContainerView layoutContext="main">
            {patient && <PatientRow patient={patient} hideInsuranceStatus={false} />}
            <BillingFragment onCharge={this.onCharge} onSkipPayment={this.onSkipPayment} />
          </ContainerView>,
        );
      }
    },
);
