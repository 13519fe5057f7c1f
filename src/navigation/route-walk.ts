import type { RouteRequest } from '#/component/navigation-services';
import { redirectStray } from './entry-rules';
import type { NavigationService } from './navigation-service';
import { type Direction, NEXT_ROUTE, type RouteInfo } from './route-entry';

/** One navigation under way. */
export interface Move {
  direction: Direction;
  /** Going back: the history that is left before the page being tried. */
  earlier?: RouteInfo[];
  /** Going forward: the pages of the flow that were not shown, but would be on the way back. */
  passedOver: RouteInfo[];
  /** True once a later navigation has started, which wins. */
  isOvertaken(): boolean;
}

/** More pages than any flow has. */
const MOST_HOPS = 100;

/** Follows `willMount` and `shouldMount` from a route to the page to show, drawing none on the way. */
export async function findPageToShow(
  service: NavigationService,
  start: RouteInfo,
  move: Move,
): Promise<RouteInfo | undefined> {
  let route: RouteInfo | undefined = start;
  for (let hop = 0; hop < MOST_HOPS; hop++) {
    // Asked at every hop, or a page that is open to all could lead to one that is not.
    if (route && hop > 0) route = await service.admit(route);
    if (!route || move.isOvertaken()) return undefined;
    const verdict = await judge(service, route, move);
    if (verdict === false || move.isOvertaken()) return undefined;
    if (verdict === true) return route;
    route = verdict === NEXT_ROUTE ? passOver(service, route, move) : turnTo(service, verdict, route, move);
  }
  throw new Error(`The routes from ${start.id} lead in a circle`);
}

async function judge(service: NavigationService, route: RouteInfo, move: Move) {
  const getArgs = (direction = move.direction) => ({ ...service.getEntryArgs(direction), force: route.force });
  const instead = redirectStray(route, getArgs());
  if (instead) return instead;
  const answer = await route.willMount?.({ ...getArgs(), NEXT_ROUTE, isOvertaken: move.isOvertaken });
  if (move.isOvertaken() || answer === false) return false;
  if (answer && answer !== true) return answer;
  const { shouldMount } = route;
  if (!shouldMount || (await shouldMount(getArgs()))) return true;
  // Asked now too, so that nobody is offered a way back that leads nowhere.
  if (move.direction === 'forward' && (await shouldMount(getArgs('back')))) move.passedOver.push(route);
  return NEXT_ROUTE;
}

function passOver(service: NavigationService, route: RouteInfo, move: Move): RouteInfo | undefined {
  if (move.earlier) return move.earlier.pop();
  const next = service.getNext(route);
  if (!next) console.warn(`${route.id} was passed over, but names no next page`);
  return next && turnTo(service, next, route, move);
}

/** What was asked of the navigation as a whole holds for the page where it ends. */
function turnTo(service: NavigationService, target: RouteRequest, from: RouteInfo, move: Move): RouteInfo | undefined {
  if (target.reset) move.passedOver = [];
  return service.findRouteInfo({
    ...target,
    flow: target.flow ?? from.flow,
    reset: target.reset || from.reset,
    toast: target.toast ?? from.toast,
    urlParams: target.urlParams ?? from.urlParams,
  });
}
