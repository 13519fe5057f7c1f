import { isPatientUser } from '#/core/domain/roles';
import type { PageEntry } from '#/ui/frame/pages/page-types';

// What the routes of the practice search and of its confirmation have in common.

export const whileEnrolling = {
  area: 'selectPractice',
  step: { caption: 'account_setup', visible: true },
  next: { flow: 'enrollment', page: 'MFARequestCodePage' },
  shouldMount: ({ state, selectors }) => {
    const user = selectors.getCurrentUser(state);
    return isPatientUser(user) && Boolean(user?.available_practice_ids?.length) && !user?.profile_valid;
  },
} satisfies PageEntry;

export const whileAddingProviders = {
  area: 'selectPractice',
  next: { flow: 'requestVisit', page: 'VisitTypePage', reset: true },
} satisfies PageEntry;
