import { mixinFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { isVisitCanceled, isVisitUpcoming } from '#/core/domain/visit-states';
import type { VisitRecord } from '#/core/records/visit';
import { fetchVisit } from '#/push/visit-event';

/** Makes a pressed visit the session's, and then shows what is about it. */
export const VisitOpening = mixinFactory(
  'VisitOpening',
  ({ Parent }) =>
    class VisitOpening extends Parent {
      /** The visit pressed last, while it loads. */
      private opening: { visit: VisitRecord } | undefined;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState({ isOpening: false }) };
      }

      /**
       * Loads the visit into the session and then shows its page: not when the load fails, which is told, and not
       * when the person has chosen another visit or left the list meanwhile.
       */
      openVisit(visit: VisitRecord, showPage: () => unknown): void {
        if (this.opening?.visit.id === visit.id) return;
        const opening = { visit };
        const isWanted = () => this.opening === opening && this.isOnShownPage();
        this.opening = opening;
        this.setState({ isOpening: true });

        this.runHandler(async () => {
          try {
            if ((await this.selectVisit(visit, isWanted)) && isWanted()) await showPage();
          } catch (error) {
            if (isWanted()) this.showToastError(error);
          } finally {
            if (this.opening === opening) this.abandonOpening();
          }
        });
      }

      abandonOpening(): void {
        this.opening = undefined;
        this.setState({ isOpening: false });
      }

      /** False when another visit has taken the session meanwhile. */
      private async selectVisit(visit: VisitRecord, isWanted: () => boolean): Promise<boolean> {
        this.triggerAnalyticsEvent({
          action: 'selected',
          actionTarget: 'visit',
          targetType: 'row',
          value: visit.id,
          extraData: [visit.id, visit.patient_id],
        });
        void this.resetVisit();
        // Somebody may have moved or canceled the appointment since it was listed.
        const isBooked = isVisitUpcoming(visit);
        const current = (isBooked && (await fetchVisit(this, visit.id))) || visit;
        if (!isWanted()) return false;
        if (isBooked && isVisitCanceled(current)) throw new Error(this.langTerm('appointment_was_canceled'));
        return this.loadVisitIntoSession(current, { awaitingState: 'loadVisit', isWanted });
      }

      private isOnShownPage(): boolean {
        return this.canUpdateState() && !this.getParentPage()?.hasBeenLeft?.();
      }

      async resetVisit(): Promise<void> {
        await this.getStore(({ actions, multiDispatch }) =>
          multiDispatch([
            actions.resetSessionVisit(),
            actions.resetSessionCurrentlySelectedPatientID(),
            actions.resetSessionCurrentlySelectedVisitID(),
          ]),
        );
      }
    },
);
