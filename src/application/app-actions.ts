import { mixinFactory } from '#/component/component-factory';
import type { RouteRequest } from '#/component/navigation-services';
import { isVisitUnscheduled } from '#/core/domain/visit-states';
import type { ID } from '#/core/records/id';

export const AppActions = mixinFactory(
  'AppActions',
  ({ Parent }) =>
    class AppActions extends Parent {
      /** Resumes the unfinished visit request, or that of one patient. Without one it does, and gives, nothing. */
      async requestVisit(patientID?: ID): Promise<{ nextRoute: RouteRequest } | undefined> {
        const visit = this.getStore(({ state, selectors }) => selectors.getPendingSubmissionVisit(state, patientID));
        if (!visit) return undefined;

        const getStay = () => this.getNavigationService().getCurrentRoute()?.stay;
        const stay = getStay();
        const isWanted = () => getStay() === stay;
        const isLoaded = await this.loadVisitIntoSession(visit, { isWanted }).catch((error: unknown) => {
          this.showToastError(error);
          throw error;
        });
        const page = isVisitUnscheduled(visit) ? 'ScheduleVisitPage' : 'GeneralAllergiesQuestionPage';
        const nextRoute: RouteRequest = { flow: 'editVisit', page };
        // Whoever has opened another page meanwhile, perhaps a call, stays there.
        if (isLoaded) await this.navigateTo(nextRoute);
        return { nextRoute };
      }
    },
);
