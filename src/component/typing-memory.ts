import { get } from '#/core/utils/records';
import type { RouteInfo } from '#/navigation/route-entry';
import type { StoreState } from '#/store/data-store';
import { mixinFactory } from './component-factory';

/** Whom the session is about. What was typed for one person or visit is never the next one's. */
function describeSubject({ data }: StoreState): string {
  const { masterUserID, currentUserID, selectedUserID, currentlySelectedPatientID, visit } = data.session;
  return [masterUserID, currentUserID, selectedUserID, currentlySelectedPatientID, visit.visitID].join();
}

/** Keeps what is typed on a page and not saved, for when the same person comes back to that page. */
export const TypingMemory = mixinFactory(
  'TypingMemory',
  ({ Parent }) =>
    class TypingMemory extends Parent {
      /** `start` is the stored value. Once that has changed, as by a save, what was typed is out of date. */
      noteTyped(name: string, value: unknown, start: unknown): void {
        const place = this.getPlaceInMemory(name);
        this.getNavigationService().typedValues.note(place, { value, start: JSON.stringify(start) });
      }

      /** What was typed before the page was left. Once, since the next field of that name may be about something else. */
      takeBackTyped(name: string, start: unknown): unknown {
        const typed = this.getNavigationService().typedValues.takeBack(this.getPlaceInMemory(name));
        return typed?.start === JSON.stringify(start) ? typed?.value : undefined;
      }

      private getPlaceInMemory(name: string) {
        const stay = get<RouteInfo>(this.getParentPage(), 'props.routeInfo')?.stay;
        return { stay, field: [describeSubject(this.getStore().getState()), name].join() };
      }
    },
);
