import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { ResolveArgs, StoreUpdate } from '#/component/store-binding';
import { isProviderUser } from '#/core/domain/roles';
import { isVisitEndedState, isVisitStartedBy } from '#/core/domain/visit-states';
import type { SummaryButton, SummaryLink } from '#/ui/frame/base-pages/summary-base-page';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { VisitInfoFragment } from '#/ui/visits/visit-info-fragment/visit-info-fragment';

/** A visit stays "confirmed" when its start breaks off halfway. */
const STARTABLE_STATES = ['submitted', 'confirmed'];

const entry = { pageType: 'summary', title: { term: 'visit_details' }, about: 'visit' } satisfies PageEntry;

/** What the patient told about the visit. From the waiting room, a provider starts or declines it here. */
export const VisitInfoPage = pageFactory(
  'VisitInfoPage',
  {
    navigation: {
      providerHome: { ...entry, area: 'waitingRoom', title: { term: 'waiting_room' } },
      visitHistory: { ...entry, area: 'visitHistory' },
      visit: { ...entry, area: 'visit' },
    },
  },
  ({ Parent }) =>
    class VisitInfoPage extends Parent {
      override resolveState(args: ResolveArgs) {
        const resolved = super.resolveState(args);
        return { ...resolved, hasChart: args.selectors.patientChartShouldMount(args.state, resolved.patient) };
      }

      override storeWillUpdateState(update: StoreUpdate<this>): void {
        super.storeWillUpdateState(update);
        const { state, selectors } = update;
        const [shown, incoming] = [this.getState('visit'), selectors.getCurrentVisit(state)];
        if (!shown || shown.id !== incoming?.id || !selectors.getCurrentUser(state)) return;
        // Who declines the visit needs no notice of it.
        if (this.isWaiting('transition') || this.hasBeenLeft()) return;
        if (isVisitEndedState(incoming.state) && !isVisitEndedState(shown.state)) this.showVisitEnded();
      }

      private showVisitEnded(): void {
        void this._closeCancelVisitNotice?.();
        this.showAlertModal({
          title: this.langTerm('notice'),
          message: this.langTerm('visit_has_ended'),
          onClose: () =>
            this.runHandler(() => this.navigateTo({ flow: 'providerHome', page: 'WaitingRoomPage', reset: true })),
        });
      }

      override showsProviderCard(): boolean {
        return this.isCurrentFlow('visitHistory') && !isProviderUser(this.getState('user'));
      }

      override getPageLinks(): SummaryLink[] {
        const { visit, hasChart } = this.getState();
        if (visit?.kind === 'quick') return [];
        return [
          {
            caption: this.langTerm('attachments'),
            icon: 'attachment',
            eventID: 'attachments',
            page: 'AttachmentsPage',
          },
          {
            caption: this.langTerm('patient_details'),
            icon: 'profile',
            eventID: 'profile',
            page: 'PatientChartPage',
            shouldShow: hasChart && this.isCurrentFlow('providerHome'),
            beforeNavigate: this.openPatient,
          },
        ];
      }

      override getPageButtons(): SummaryButton[] {
        const { visit, isPatient, user } = this.getState();
        if (isPatient) return [this.getDownloadButton()];
        if (!visit || !this.isCurrentFlow('providerHome')) return [];
        // The answer to a start can be lost while the patient is being called.
        if (!STARTABLE_STATES.includes(visit.state ?? '') && !isVisitStartedBy(visit, user?.id)) return [];
        const start: SummaryButton = {
          caption: this.langTerm('start_visit'),
          eventID: 'start_visit',
          onPress: () => this.startVisit(visit),
        };
        // Another device of this provider may be in the call.
        if (visit.state !== 'submitted') return [start];
        return [
          start,
          {
            caption: this.langTerm('decline_visit'),
            theme: 'cancel',
            type: 'link',
            eventID: 'deny_visit',
            onPress: () => void this.cancelVisit(visit),
          },
        ];
      }

      override render(): ReactNode {
        return super.render(
          <View style={this.style('infoBlock')}>
            <VisitInfoFragment />
          </View>,
        );
      }
    },
);
