import { mixinFactoryFor } from '#/component/component-factory';
import type { FlowName, PageName } from '#/component/route-names';
import type { ResolveArgs } from '#/component/store-binding';
import { canUserModifyData } from '#/core/domain/users';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { inVisitFlows } from '#/ui/frame/pages/visit-flows';
import { questionsShouldMountFactory } from './chart-sections';

/** The flows of a section's page. A request goes on to `next`, and asks only for what is missing. */
export function inHistoryFlows<const Own extends PageEntry>(key: string, next: PageName, own: Own) {
  const entry = { ...own, pageType: 'account', hasSideMenu: false, about: 'patient' } as const;
  const requestEntry = {
    ...entry,
    area: 'requestForm',
    openTo: 'enrolled',
    about: 'request',
    next: { page: next },
    shouldMount: questionsShouldMountFactory(key),
  } as const;
  return {
    account: { ...entry, area: 'account' },
    requestVisit: requestEntry,
    scheduleVisit: requestEntry,
    confirmVisit: requestEntry,
    editVisit: requestEntry,
    ...inVisitFlows(entry),
    visitHistory: entry,
  };
}

/** A page that shows one section of the patient's health history, to change for whoever may. */
export const SectionPage = mixinFactoryFor<{ isCurrentFlow(flow: FlowName): boolean }>()(
  'SectionPage',
  ({ Parent }) =>
    class SectionPage extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const selectedUser = selectors.getChartPatient(state);
        return {
          ...super.resolveState(args),
          selectedUser,
          subject: selectedUser,
          editMode: canUserModifyData(selectedUser, selectors.getCurrentUser(state)),
        };
      }

      onNext(): Promise<unknown> {
        return this.isCurrentFlow('account') ? this.navigateBack() : this.navigateNext();
      }
    },
);
