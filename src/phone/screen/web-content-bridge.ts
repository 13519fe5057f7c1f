import type { ComponentType } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface WebContentProps {
  /** A whole page. It loads anew whenever this text changes. */
  html: string;
  /** What screen readers call the content. */
  title?: string;
  scrollEnabled?: boolean;
  style?: StyleProp<ViewStyle>;
  testID?: string;
  /** A text that the page handed to `postToApp`. */
  onMessage?: (text: string) => void;
  /** An address that the page wants to go to, as its author wrote it. The page itself stays. */
  onAddress?: (address: string) => void;
}

export interface WebContent {
  /** Shows a page that has no access to the app's storage, cookies or views. */
  View: ComponentType<WebContentProps>;
  /** Every page runs this first: it defines `postToApp(text)` and catches links and forms. */
  bridgeScript: string;
}

/** A page that took the place of ours doesn't know it, so nothing that it posts is believed. */
const SEAL = Array.from({ length: 3 }, () => Math.random().toString(36).slice(2)).join('');
const MESSAGE = `${SEAL}:message:`;
const ADDRESS = `${SEAL}:address:`;

/** `send` is the source of the function by which a text leaves the page. */
export function createBridgeScript(send: string): string {
  // Named elements can shadow the members of a document or a form, hence the detours over the prototypes.
  // The element goes at once: a style sheet could show its text, and fonts could carry that away.
  return `document.currentScript.remove();
var sendToApp = ${send};
function postToApp(text) { sendToApp('${MESSAGE}' + text); }
function findElement(id) { return Document.prototype.getElementById.call(document, id); }
function readAttribute(element, name) { return Element.prototype.getAttribute.call(element, name) || ''; }
addEventListener('click', function (event) {
  var link = event.composedPath().find(function (node) { return node.localName === 'a' || node.localName === 'area'; });
  if (!link) return;
  event.preventDefault();
  var address = readAttribute(link, 'href') || readAttribute(link, 'xlink:href');
  if (address.charAt(0) !== '#') return sendToApp('${ADDRESS}' + address);
  var place = findElement(address.slice(1));
  if (place) place.scrollIntoView();
}, true);
addEventListener('submit', function (event) {
  event.preventDefault();
  var action = readAttribute(event.target, 'action');
  var query = new URLSearchParams(new FormData(event.target)).toString();
  var isQuery = query && readAttribute(event.target, 'method').toLowerCase() !== 'post';
  sendToApp('${ADDRESS}' + (isQuery ? action.split(/[?#]/)[0] + '?' + query : action));
}, true);`;
}

/** Hands what the bridge script sent to the callback that it is meant for. */
export function receiveFromPage(data: unknown, { onMessage, onAddress }: WebContentProps): void {
  if (typeof data !== 'string') return;
  if (data.startsWith(MESSAGE)) onMessage?.(data.slice(MESSAGE.length));
  else if (data.startsWith(ADDRESS)) onAddress?.(data.slice(ADDRESS.length));
}
