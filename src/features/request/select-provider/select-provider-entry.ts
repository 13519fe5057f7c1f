import { isVisitPendingSubmission } from '#/core/domain/visit-states';
import type { WillMountAnswer, WillMountArgs } from '#/navigation/route-entry';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { createVisitForProvider } from './create-visit';
import { ProviderChoosing } from './provider-choosing';

async function takeFirstAvailable(args: WillMountArgs): Promise<WillMountAnswer> {
  try {
    const route = await createVisitForProvider(args, { scheduled: false, prefersFirstAvailable: true });
    return route ?? false;
  } catch (error) {
    args.app.showToastError(error);
    return true;
  }
}

/** Where the visit type leaves the patient no choice of provider, the page shows only if creating the visit fails. */
function willMount(args: WillMountArgs): WillMountAnswer | Promise<WillMountAnswer> {
  const { state, selectors, direction } = args;
  if (direction === 'back' || !selectors.getVisitTypePreference(state, 'force_first_available', false)) return true;

  const visit = selectors.getCurrentVisit(state);
  if (!isVisitPendingSubmission(visit)) return takeFirstAvailable(args);
  const providerStays = selectors
    .getCurrentVisitTypeProviders(state)
    .some(({ id }) => id === visit?.preferred_physician_id);
  return providerStays ? args.NEXT_ROUTE : true;
}

export const selectProviderEntry = {
  parentPage: ProviderChoosing,
  area: 'requestForm',
  title: { term: 'select_a_provider' },
  props: { disableSceneScrolling: true },
  openTo: 'enrolled',
  about: 'request',
  willMount,
} satisfies PageEntry;
