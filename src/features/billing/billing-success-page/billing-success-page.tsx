import { isVisitCharged } from '#/core/domain/visit-states';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import type { SlateHeaderProps } from '#/ui/toolkit/layout/slate/slate';
import { inBillingFlows } from '../billing-flows';

/** Tells that the patient was charged. */
export const BillingSuccessPage = pageFactory(
  'BillingSuccessPage',
  {
    navigation: inBillingFlows({
      pageType: 'notice',
      next: { page: 'VisitSummaryPage' },
      hasSideMenu: false,
      // On the way back too, or it would tell of a charge that never was.
      shouldMount: ({ state, selectors }) =>
        !selectors.isCurrentVisitPaymentSkipped(state) && isVisitCharged(selectors.getCurrentVisit(state)),
    }),
  },
  ({ Parent }) =>
    class BillingSuccessPage extends Parent {
      override resolveProps(props: this['props']): this['props'] {
        return { ...super.resolveProps(props), buttonCaption: this.langTerm('continue') };
      }

      override getPageHeaderProps(...overrides: (SlateHeaderProps | null | undefined)[]): SlateHeaderProps {
        const header: SlateHeaderProps = {
          pageIcon: 'currency-dollar',
          pageTitle: this.langTerm('billing_successful'),
          pageDescription: this.langTerm('your_patient_has_been_charged'),
        };
        return super.getPageHeaderProps(header, ...overrides);
      }
    },
);
