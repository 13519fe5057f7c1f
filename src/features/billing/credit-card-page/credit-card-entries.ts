import { toNumber } from '#/core/utils/values';
import type {
  EntryArgs,
  SideMenuItem,
  SideMenuItemArgs,
  WillMountAnswer,
  WillMountArgs,
} from '#/navigation/route-entry';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { loadVisitPrice } from '#/ui/people/visit-price';

/** A price that the insurer has yet to name is asked for first, because a visit that is free needs no card. */
async function passOverFreeVisit(args: WillMountArgs): Promise<WillMountAnswer> {
  const { direction, state, selectors, app, force } = args;
  if (direction === 'back' || force) return undefined;
  const visit = selectors.getCurrentVisit(state);
  if (!visit || selectors.getVisitPriceFlow(state, visit) !== 'pending') return undefined;
  if (selectors.getVisitTypePreference(state, 'billing_require_credit_card', 'as-required') !== 'as-required')
    return undefined;

  try {
    const { total } = await loadVisitPrice(args, visit, {
      visitTypeID: selectors.getCurrentVisitTypeID(state),
      patientID: selectors.getCurrentVisitPatientID(state),
      providerID: selectors.getCurrentVisitProviderID(state),
    });
    return toNumber(total, undefined) === 0 ? { page: 'VisitConfirmationPage' } : undefined;
  } catch (error) {
    app.showToastError(error);
    return undefined;
  }
}

/** Going back shows the page, whatever card there is and whatever this visit needs, unless the practice takes none. */
function asksForCard({ direction, state, selectors, force }: EntryArgs): boolean {
  if (force) return true;
  const isRequired = selectors.getVisitBillingRequired(state, selectors.getCurrentVisit(state));
  if (direction === 'back') return isRequired || selectors.isBillingRequired(state);
  return isRequired && !selectors.getUserCreditCardInfo(state, selectors.getCurrentVisitPatient(state));
}

function getMenuItem({ isPatient, isFlow, state, selectors }: SideMenuItemArgs): SideMenuItem | false {
  if (!isPatient || isFlow('enrollment') || !selectors.isBillingRequired(state)) return false;
  return { order: 80, icon: 'credit-card' };
}

const entry = { title: { term: 'billing' }, openTo: 'patients' } satisfies PageEntry;

const requestEntry = {
  ...entry,
  area: 'requestForm',
  about: 'request',
  next: { page: 'VisitConfirmationPage' },
  willMount: passOverFreeVisit,
  shouldMount: asksForCard,
} satisfies PageEntry;

export const creditCardNavigation = {
  account: { ...entry, area: 'account', sideMenuItem: getMenuItem },
  requestVisit: requestEntry,
  scheduleVisit: requestEntry,
  confirmVisit: requestEntry,
  editVisit: requestEntry,
  /** After a start that was refused for the card. */
  preAuth: { ...entry, area: 'requestForm', about: 'visit', firstInFlow: true, next: { flow: 'visit' } },
} satisfies Record<string, PageEntry>;
