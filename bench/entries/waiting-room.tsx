import { Application } from '#/application/application';
import { findAllComponentReferences } from '#/framework/component/registry';
import { launcher } from '#/phone/launch';
import { WatchedStore } from './watched-store';

const store = new WatchedStore();
const { practiceHandle, sessionToken } = Object.fromEntries(new URLSearchParams(location.search));

Object.assign(globalThis, { countComponents: () => findAllComponentReferences('canUpdateState', true).length });

launcher.launch('WaitingRoom', () => (
  <Application store={store} practiceHandle={practiceHandle} sessionToken={sessionToken} />
));
