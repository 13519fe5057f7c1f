import '@expo/metro-runtime';
import { createElement } from 'react';
import { createRoot } from 'react-dom/client';
import type { Launcher } from './launch';

// Hot reload, and the loader of further files. The package's index would start the runtime of native modules too.
require('expo/src/Expo.fx');

const WIDEST_PHONE = 500;

/** Shows this page again in a phone-sized frame, where the app measures a phone's window. */
function showInFrame(root: HTMLElement, name: string): void {
  const frame = Object.assign(document.createElement('iframe'), { className: 'phone', title: name });
  root.replaceChildren(frame);
  frame.contentWindow?.location.replace(location.href);
  // A link may carry a token; only the framed app has a use for it.
  history.replaceState(null, '', location.pathname);
  frame.addEventListener('load', () => frame.focus());
}

export const launcher: Launcher = {
  launch(name, Root) {
    const root = document.getElementById('root') ?? document.body;
    if (window === window.top && window.innerWidth > WIDEST_PHONE) showInFrame(root, name);
    else createRoot(root).render(createElement(Root));
  },
};
