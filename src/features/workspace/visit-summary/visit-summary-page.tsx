import type { ResolveArgs } from '#/component/store-binding';
import { isVisitCanceled } from '#/core/domain/visit-states';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { isFilled } from '#/core/utils/records';
import { fetchVisit } from '#/push/visit-event';
import type { SummaryButton, SummaryLink } from '#/ui/frame/base-pages/summary-base-page';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { StayingCurrent } from '#/ui/visits/staying-current';

const visitSummaryPageStyles = ombrixStyleFactory((theme) => ({
  completedText: { marginLeft: 'auto', color: theme.SUCCESS_COLOR, fontSize: 0.8 * theme.FONT_SIZE_XSMALL },
}));

const entry = {
  pageType: 'summary',
  area: 'visit',
  title: { term: 'visit_summary' },
  about: 'visit',
} satisfies PageEntry;

/** The provider's way to all that follows a visit. */
export const VisitSummaryPage = pageFactory(
  'VisitSummaryPage',
  {
    styles: visitSummaryPageStyles,
    mixins: [StayingCurrent],
    navigation: {
      providerHome: { ...entry, area: 'waitingRoom' },
      visitHistory: {
        ...entry,
        shouldMount: ({ direction, state, selectors }) =>
          direction === 'back' || selectors.getCurrentVisit(state)?.kind !== 'quick',
        next: { page: 'VisitInfoPage' },
      },
      // On to whoever has waited longest, or home when nobody waits.
      visit: { ...entry, next: { page: 'PatientNextPage' } },
    },
  },
  ({ Parent }) =>
    class VisitSummaryPage extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const resolved = super.resolveState(args);
        const patientCard = selectors.getUserCreditCardInfo(state, selectors.getCurrentVisitPatientID(state));
        return {
          ...resolved,
          hasChart: selectors.patientChartShouldMount(state, resolved.patient),
          canPrescribe: selectors.isEprescribeRequired(state),
          canBill:
            !selectors.isCurrentUserAPatient(state) &&
            selectors.isBillingRequired(state) &&
            isFilled(patientCard) &&
            !isVisitCanceled(resolved.visit),
        };
      }

      override componentMounted(): void {
        super.componentMounted();
        this.runHandler(this.stayCurrent);
      }

      /** Nothing tells that a colleague has signed. */
      override async refreshAppointments(): Promise<void> {
        const { visit } = this.getState();
        if (visit) await fetchVisit(this, visit.id);
      }

      override getPageLinks(): SummaryLink[] {
        const { visit, hasChart, canPrescribe, canBill } = this.getState();
        const doneMark = <AdvancedText style={this.style('completedText')}>{this.langTerm('completed')}</AdvancedText>;
        return [
          {
            caption: this.langTerm('chart'),
            icon: 'profile',
            eventID: 'charting',
            page: 'ChartingPage',
            extraText: visit?.signed_at ? doneMark : null,
          },
          {
            caption: this.langTerm('eprescribe'),
            icon: 'rx',
            eventID: 'ePrescribe',
            page: 'PrescribeSummaryPage',
            shouldShow: canPrescribe,
            beforeNavigate: () =>
              this.getStore(({ dispatch, actions }) => dispatch(actions.resetSessionVisitPrescription())),
          },
          {
            caption: this.langTerm('billing'),
            icon: 'currency-dollar',
            eventID: 'billing',
            page: 'BillingPage',
            shouldShow: canBill,
          },
          {
            caption: this.langTerm('patient_details'),
            icon: 'summary',
            eventID: 'patientCharting',
            page: 'PatientChartPage',
            shouldShow: hasChart,
            beforeNavigate: this.openPatient,
          },
          { caption: this.langTerm('visit_details'), icon: 'attachment', eventID: 'visitInfo', page: 'VisitInfoPage' },
          {
            caption: this.langTerm('insurance'),
            icon: 'insurance-card',
            eventID: 'insuranceInfo',
            page: 'ReviewInsuranceInformationPage',
          },
        ];
      }

      override getPageButtons(): SummaryButton[] {
        const download = this.getDownloadButton();
        if (!this.isCurrentFlow('visit')) return [download];
        const leave: SummaryButton = {
          caption: this.langTerm('return_to_waiting_room'),
          type: 'link',
          eventID: 'returnWaitingRoom',
          onPress: () => this.navigateNext(),
        };
        return [download, leave];
      }
    },
);
