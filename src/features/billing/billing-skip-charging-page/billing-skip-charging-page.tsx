import type { ReactNode } from 'react';
import type { ResolveArgs } from '#/component/store-binding';
import { isVisitCharged } from '#/core/domain/visit-states';
import { AccountBasePage } from '#/ui/frame/base-pages/account-base-page';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { PatientRow } from '#/ui/people/patient-row/patient-row';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { inBillingFlows } from '../billing-flows';
import { BillingSkipChargingFragment } from '../billing-skip-charging-fragment/billing-skip-charging-fragment';
import { getReasonsForNoCharge } from '../reasons-for-no-charge';

/** Takes the reason for charging nothing, where the practice wants one. */
export const BillingSkipChargingPage = pageFactory(
  'BillingSkipChargingPage',
  {
    navigation: inBillingFlows({
      parentPage: AccountBasePage,
      next: { page: 'BillingSuccessPage' },
      shouldMount: (args) => {
        const { direction, state, selectors } = args;
        const visit = selectors.getCurrentVisit(state);
        if (isVisitCharged(visit) || getReasonsForNoCharge(args).length === 0) return false;
        if (direction === 'back') return true;
        return Boolean(selectors.isCurrentVisitPaymentSkipped(state)) && !visit?.reason_for_no_charge;
      },
    }),
  },
  ({ Parent }) =>
    class BillingSkipChargingPage extends Parent {
      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), patient: args.selectors.getCurrentVisitPatient(args.state) };
      }

      onSaveReason(): Promise<unknown> {
        return this.navigateNext();
      }

      onCancel(): Promise<unknown> {
        return this.navigateBack();
      }

      override render(): ReactNode {
        const { patient } = this.getState();
        return super.render(
          <ContainerView layoutContext="main">
            {patient && <PatientRow patient={patient} hideInsuranceStatus={false} />}
            <BillingSkipChargingFragment onSaveReason={this.onSaveReason} onCancel={this.onCancel} />
          </ContainerView>,
        );
      }
    },
);
