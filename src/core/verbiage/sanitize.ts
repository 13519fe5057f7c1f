import { escapeStyleText, parseCSS, styleToCSS } from '#/core/html/css';
import { convertHTML, DOCUMENT_NODE, ELEMENT_NODE, type HTMLNode } from '#/core/html/html-tree';
import { toReachableURL } from '#/phone/network/local-origin';
import { isScriptAddress } from './addresses';

/** Changes a node in place and answers it. It sees every node after its children, before the rules here apply. */
export type DOMInterceptor = (node: HTMLNode, children: HTMLNode[], parent: HTMLNode | undefined) => HTMLNode;

const RUNNING_ELEMENTS = ['script', 'object', 'embed', 'applet', 'iframe', 'frame', 'frameset'];
const REDIRECTING_ELEMENTS = ['base', 'meta', 'set', 'animate'];
/** Never shown, and read differently by every parser. */
const FALLBACK_ELEMENTS = ['noscript', 'noembed', 'noframes'];
/** It can hide links from the page's script, which catches every press on one. */
const HIDING_ELEMENTS = ['template'];
const REMOVED_ELEMENTS = new Set([
  ...RUNNING_ELEMENTS,
  ...REDIRECTING_ELEMENTS,
  ...FALLBACK_ELEMENTS,
  ...HIDING_ELEMENTS,
]);
const LINKS = new Set(['a', 'area']);
/** Their text would be written back unescaped. */
const VERBATIM_ELEMENTS = new Set(['xmp', 'plaintext']);
const PLAIN_NAME = /^[a-z][\w:.-]*$/i;
const ADDRESS_ATTRIBUTE = /^((xlink:)?href|src|(form)?action|poster|background|cite|data)$/i;

const isRemoved = (node: HTMLNode) => REMOVED_ELEMENTS.has(node.name.toLowerCase());

function isHarmless([name, value]: [string, string]): boolean {
  if (!PLAIN_NAME.test(name) || /^(on|srcdoc$)/i.test(name)) return false;
  return !(ADDRESS_ATTRIBUTE.test(name) && isScriptAddress(value));
}

function normalizeStyle(text: string): string {
  const style = parseCSS(text);
  return Object.keys(style).length > 0 ? (styleToCSS(style) ?? '') : '';
}

function sanitizeElement(element: HTMLNode): void {
  const name = element.name.toLowerCase();
  if (!PLAIN_NAME.test(name)) element.name = 'span';
  if (VERBATIM_ELEMENTS.has(name)) element.name = 'pre';
  if (name === 'style') element.innerText = escapeStyleText(element.innerText);

  const attributes = Object.fromEntries(Object.entries(element.attributes).filter(isHarmless));
  if (LINKS.has(name)) attributes.target = '_system';
  if (attributes.src) attributes.src = toReachableURL(attributes.src);
  if (attributes.style) attributes.style = normalizeStyle(attributes.style);
  element.attributes = attributes;
}

/** The markup of the tree without anything that could run or take the page elsewhere. */
export function sanitizeTree(root: HTMLNode, intercept?: DOMInterceptor): string {
  convertHTML<HTMLNode | undefined>(root, (given, children, parent) => {
    if (isRemoved(given)) return undefined;
    given.children = children;
    if (given.type === DOCUMENT_NODE) return given;

    const node = intercept?.(given, children, parent) ?? given;
    if (isRemoved(node)) return undefined;
    if (node.type === ELEMENT_NODE) sanitizeElement(node);
    return node;
  });
  return root.innerHTML;
}
