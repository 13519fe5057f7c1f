import type { ComponentBase } from '#/component/component-base';
import type { VisitRecord } from '#/core/records/visit';
import { fetchVisit } from '#/push/visit-event';
import { describeChange, tellChange } from '#/ui/visits/visit-question';
import { isTakingStep } from '#/ui/visits/visit-step';

/** By then a colleague's save that was under way at the same time has arrived, too. In milliseconds. */
const ARRIVAL_TIME = 3000;

/**
 * Of two who save an appointment in the same second, both are told that it worked. This tells the one who was undone.
 * @param subject Of the save.
 */
export function watchMove(component: ComponentBase, subject: string, moved: VisitRecord): void {
  const savedAt = Date.now();
  const look = async () => {
    // The phone was locked meanwhile: what has changed since is no news of this save.
    if (Date.now() > savedAt + 10 * ARRIVAL_TIME) return;
    const store = component.getStore();
    const { selectors, getState } = store;
    const isOwnDoing = () => selectors.isBeingWritten(getState(), subject) || isTakingStep(store, moved);
    if (isOwnDoing()) return;
    const isKnown = describeChange(component, moved, selectors.getVisit(getState(), moved.id) ?? moved);
    const visit = isKnown ? undefined : await fetchVisit(component, moved.id);
    const change = visit && describeChange(component, moved, visit);
    if (change && !isOwnDoing())
      component.showToast({ type: 'warning', message: tellChange(component, moved, change) });
  };
  setTimeout(() => void look().catch(() => {}), ARRIVAL_TIME);
}
