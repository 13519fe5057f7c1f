import { mixinFactory } from '#/component/component-factory';
import type { RouteRequest } from '#/component/navigation-services';
import { nameMatches, REQUEST_FLOWS } from '#/component/route-names';
import type { VisitRecord } from '#/core/records/visit';
import { SilentError } from '#/core/silent-error';
import { cancelVisit } from '#/ui/visits/cancel-visit';
import { checkPatient } from '#/ui/visits/request-patient';
import { askAbout } from '#/ui/visits/visit-question';

/** Lets the patient give up a visit that has not been submitted. */
export const AbandonRequest = mixinFactory(
  'AbandonRequest',
  ({ Parent }) =>
    class AbandonRequest extends Parent {
      /** Asks first, then cancels the visit and leaves for the route. */
      offerToAbandon(visit: VisitRecord, route: RouteRequest): void {
        this.showConfirmModal({
          title: this.langTerm('patient_are_you_sure_cancel_visit_title'),
          message: askAbout(this, visit, this.langTerm('you_have_to_start_over')),
          onConfirm: () => this.abandon(visit, route),
        });
      }

      private async abandon(visit: VisitRecord, route: RouteRequest): Promise<void> {
        const failure = await this.runNamedAction('cancelVisit', visit).then(
          () => undefined,
          (error: unknown) => ({ error }),
        );
        if (failure?.error instanceof SilentError) return;
        const navigation = this.getNavigationService();
        const hasVisit = this.getStore(({ state, selectors }) => selectors.getCurrentVisit(state) !== undefined);
        // Who has gone on to a further step meanwhile finds nothing there. Anywhere else, as in a call, they stay.
        const isStranded = !hasVisit && nameMatches(navigation.getCurrentFlow(), REQUEST_FLOWS);
        await (isStranded ? navigation : this).navigateTo({ ...route, reset: true });
      }

      cancelVisitAction(visit: VisitRecord): Promise<void> {
        return cancelVisit(this, visit, () => checkPatient({ app: this.getApp(), store: this.getStore() }, visit));
      }
    },
);
