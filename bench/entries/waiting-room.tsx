import { Application } from '#/application/application';
import { findAllComponentReferences } from '#/framework/component/registry';
import { Runtime } from '#/framework/component/runtime';
import { launcher } from '#/phone/device/launch';
import { VisitRow } from '#/ui/visits/visit-row/visit-row';
import { WatchedStore } from './watched-store';

/** As React keeps them: each place in the tree knows the one around it. */
interface Place {
  type: unknown;
  key: string | null;
  return: Place | null;
}

/** The page's global `drawings`: for each drawing the key of the visit row around it, or none. */
const drawings: (string | undefined)[] = [];

function findRowKey(runtime: object): string | undefined {
  const host: unknown = Reflect.get(runtime, 'host');
  let place: Place | null = host ? Reflect.get(host, '_reactInternals') : null;
  while (place && place.type !== VisitRow) place = place.return;
  return place?.key ?? undefined;
}

const { draw } = Runtime.prototype;
Runtime.prototype.draw = function () {
  drawings.push(findRowKey(this));
  return draw.call(this);
};

const store = new WatchedStore();
const { practiceHandle, sessionToken } = Object.fromEntries(new URLSearchParams(location.search));

Object.assign(globalThis, {
  drawings,
  countComponents: () => findAllComponentReferences('canUpdateState', true).length,
});

launcher.launch('WaitingRoom', () => (
  <Application store={store} practiceHandle={practiceHandle} sessionToken={sessionToken} />
));
