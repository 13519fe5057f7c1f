import { convertHTML, type HTMLNode } from '#/core/html/html-tree';

const LINKS = new Set(['a', 'area']);
const READ_ATTRIBUTE = /^(alt|title|value|placeholder|aria-label)$/i;
const PRESSED_ATTRIBUTE = /^(xlink:)?href$/i;
const SENT_ATTRIBUTE = /^(form)?action$/i;
/** An escape could hide such a word. */
const LOADING_CSS = /\\|@import|\b(url|src|image(-set)?)\(/i;

const isStyleSheet = (node: HTMLNode | undefined) => node?.name.toLowerCase() === 'style';

/**
 * Whether a person's value may stand in the element's text, or in that attribute: where people read it, or send it by
 * a press. Whatever loads by itself would tell a stranger's server who looks.
 */
export function mayTellOfPerson(element: HTMLNode | undefined, attribute?: string): boolean {
  if (attribute === undefined) return !isStyleSheet(element);
  if (READ_ATTRIBUTE.test(attribute) || SENT_ATTRIBUTE.test(attribute)) return true;
  const name = element?.name.toLowerCase() ?? '';
  // No custom element loads anything. A page may turn one into a link.
  return PRESSED_ATTRIBUTE.test(attribute) && (LINKS.has(name) || name.includes('-'));
}

/** Removes the style sheets that load something. They could do so by what the texts and attributes say. */
export function dropLoadingSheets(root: HTMLNode): void {
  convertHTML(root, (node) => {
    node.children = node.children.filter(
      (child) => child.name.toLowerCase() !== 'link' && !(isStyleSheet(child) && LOADING_CSS.test(child.innerText)),
    );
  });
}
