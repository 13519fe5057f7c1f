import '@expo/metro-runtime';
import { registerRootComponent } from 'expo';
import type { Launcher } from './launch';

const WIDEST_PHONE = 500;

/** Shows this page again in a phone-sized frame, where the app measures a phone's window. */
function showInFrame(name: string): void {
  const frame = Object.assign(document.createElement('iframe'), { className: 'phone', title: name });
  document.getElementById('root')?.replaceChildren(frame);
  frame.contentWindow?.location.replace(location.href);
  // A link may carry a token; only the framed app has a use for it.
  history.replaceState(null, '', location.pathname);
  frame.addEventListener('load', () => frame.focus());
}

export const launcher: Launcher = {
  launch(name, Root) {
    if (window === window.top && window.innerWidth > WIDEST_PHONE) showInFrame(name);
    else registerRootComponent(Root);
  },
};
