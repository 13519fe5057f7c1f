import type { RouteRequest } from '#/component/navigation-services';
import { nameMatches, REQUEST_FLOWS } from '#/component/route-names';
import type { ResolveArgs } from '#/component/store-binding';
import type { ID } from '#/core/records/id';
import { SilentError } from '#/core/silent-error';
import { VisitPrompts } from './visit-prompts';

/** Tells whoever is at a request, or waits after it, that another phone of the family has given it to somebody else. */
export class SharedRequests extends VisitPrompts {
  override resolveState(args: ResolveArgs) {
    const resolved = super.resolveState(args);
    const flow = resolved.currentRoute?.flow;
    const showsPatient = flow === 'visit' || nameMatches(flow, REQUEST_FLOWS);
    const visit = showsPatient ? args.selectors.getPassedOnVisit(args.state) : undefined;
    return { ...resolved, passedOnTo: visit?.patient_id };
  }

  /** What the store has heard may be old, so the server is asked. Without an answer, the next step asks again. */
  onStateUpdated_passedOnTo(patientID: ID | null | undefined): void {
    const visit = this.store.selectors.getCurrentVisit(this.store.getState());
    if (patientID && visit) this.laterCode?.fetchOwnRequest(this.getRequestServices(), visit).catch(() => {});
  }

  private getRequestServices() {
    return { app: this.getApp(), store: this.store };
  }

  override async requestVisit(patientID?: ID): Promise<{ nextRoute: RouteRequest } | undefined> {
    const known = this.store.selectors.getPendingSubmissionVisit(this.store.getState(), patientID);
    const isAtRequest = nameMatches(this.navigationService.getCurrentFlow(), REQUEST_FLOWS);
    const getStay = () => this.navigationService.getCurrentRoute()?.stay;
    const stay = getStay();
    if (known)
      await this.laterCode?.checkPatient(this.getRequestServices(), known).catch((error: unknown) => {
        // There it is shown already.
        if (isAtRequest && error instanceof SilentError) throw error;
      });
    // Whoever has opened another page meanwhile, perhaps a call, stays there.
    if (getStay() !== stay) return { nextRoute: { flow: 'editVisit' } };
    return super.requestVisit(patientID);
  }
}
