import type { RouteRequest } from '#/component/navigation-services';
import { hasPatientAsPrimaryRole, isAdvocateUser, isAttendeeUser, isProviderUser } from '#/core/domain/roles';
import { isUserProfileComplete } from '#/core/domain/users';
import { type EntryArgs, NEXT_ROUTE, type RouteEntry, type WillMountAnswer } from './route-entry';

type Known = Pick<EntryArgs, 'state' | 'selectors'>;
type Rule = (args: Known) => boolean;

const isStaff: Rule = ({ state, selectors }) => {
  const user = selectors.getMasterUser(state);
  return isProviderUser(user) || !(hasPatientAsPrimaryRole(user) || isAttendeeUser(user));
};

const isEnrolled: Rule = (args) => {
  const { state, selectors } = args;
  const user = selectors.getMasterUser(state);
  if (isStaff(args) || user?.guest) return true;
  return Boolean(user?.profile_valid_at) && isUserProfileComplete(user, selectors.getUserAddress(state, user));
};

const isOpenTo = {
  staff: isStaff,
  providers: ({ state, selectors }) => isProviderUser(selectors.getMasterUser(state)),
  /** Whoever the practice belongs to. */
  owner: ({ state, selectors }) => {
    const user = selectors.getMasterUser(state);
    return user !== undefined && user.id === selectors.getCurrentPractice(state)?.owner_id;
  },
  patients: (args) => !isStaff(args),
  /** All but patients whom a sign-in would lead to enrollment: a visit needs what is asked there. */
  enrolled: isEnrolled,
} satisfies Record<string, Rule>;

/** Whether the session holds what such a page draws. */
const hasSubject = {
  visit: ({ state, selectors }) => Boolean(selectors.getCurrentVisit(state)),
  request: ({ state, selectors }) => Boolean(selectors.getCurrentVisitTypeID(state)),
  patient: (args) => {
    const { state, selectors } = args;
    return !isStaff(args) || Boolean(selectors.getCurrentVisitPatient(state) ?? selectors.getSelectedUser(state));
  },
} satisfies Record<string, Rule>;

export type PageAudience = keyof typeof isOpenTo;
export type PageSubject = keyof typeof hasSubject;

export function isPageOpen({ openTo }: Pick<RouteEntry, 'openTo'>, known: Known): boolean {
  return !openTo || isOpenTo[openTo](known);
}

/** The first page of the person's own. */
export function getHomeRoute(args: Known): RouteRequest {
  const user = args.selectors.getMasterUser(args.state);
  if (isStaff(args)) return { flow: isAdvocateUser(user) ? 'advocateHome' : 'providerHome', reset: true };
  const isGuest = isAttendeeUser(user);
  return { flow: isGuest ? 'auth' : 'patientHome', reset: true };
}

/** Where to go instead of a page that is not for this person, or that would have nothing to show. A link names any page. */
export function redirectStray(entry: RouteEntry, args: EntryArgs): WillMountAnswer {
  const { flow, openTo, about } = entry;
  const isForeign = !isPageOpen(entry, args);
  if (!isForeign && (!about || hasSubject[about](args))) return undefined;
  if (args.direction === 'back') return NEXT_ROUTE;
  if (isForeign && openTo === 'enrolled') return args.navigationService.getNext({ flow: 'auth' }) ?? false;
  if (isForeign || about !== 'request') return getHomeRoute(args);
  const canChooseHere = args.navigationService.canShowPage({ flow, page: 'VisitTypePage' });
  return { flow: canChooseHere ? flow : 'requestVisit', page: 'VisitTypePage' };
}
