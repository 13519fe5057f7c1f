import { nameMatches, REQUEST_FLOWS } from '#/component/route-names';
import type { ResolveArgs } from '#/component/store-binding';
import type { VisitRecord } from '#/core/records/visit';
import { VisitPrompts } from './visit-prompts';

/** Tells whoever is at a request, or waits after it, that another phone of the family has given it to somebody else. */
export class SharedRequests extends VisitPrompts {
  override resolveState(args: ResolveArgs) {
    const resolved = super.resolveState(args);
    const flow = resolved.currentRoute?.flow;
    const showsPatient = flow === 'visit' || nameMatches(flow, REQUEST_FLOWS);
    return { ...resolved, passedOnVisit: showsPatient ? args.selectors.getPassedOnVisit(args.state) : undefined };
  }

  /** What the store has heard may be old, so the server is asked. */
  onStateUpdated_passedOnVisit(visit: VisitRecord | undefined): void {
    if (!visit || !this.laterCode) return;
    // Without an answer, whatever is done with the request asks again.
    this.laterCode.fetchOwnRequest({ app: this.getApp(), store: this.store }, visit).catch(() => {});
  }
}
