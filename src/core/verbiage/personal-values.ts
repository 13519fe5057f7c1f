import { convertHTML, type HTMLNode } from '#/core/html/html-tree';

const LINKS = new Set(['a', 'area']);
const READ_ATTRIBUTE = /^(alt|title|value|placeholder|aria-label)$/i;
const PRESSED_ATTRIBUTE = /^(xlink:)?href$/i;
const SENT_ATTRIBUTE = /^(form)?action$/i;
/** These load, or don't, by how the page is laid out. */
const LAYOUT_ATTRIBUTE = /^(background|loading|srcset)$/i;
/** An escape could hide such a word. A drawing's references to its own parts load nothing. */
const LOADING_CSS = /\\|@import|\b(url\((?!#)|(src|image(-set)?)\()/i;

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

/** Inside a drawing, a character reference is as good as an escape. */
const isLoadingSheet = (node: HTMLNode) =>
  isStyleSheet(node) && (node.innerText.includes('&') || LOADING_CSS.test(node.innerText));

const withoutLoading = (css: string) =>
  css
    .split(';')
    .filter((declaration) => !LOADING_CSS.test(declaration))
    .join(';');

/**
 * For content that tells of a person: removes what loads only in some styles or layouts, since these can follow from
 * what the texts and attributes say. A plain picture always loads, and stays.
 */
export function dropConditionalLoads(root: HTMLNode): void {
  convertHTML(root, (node) => {
    node.children = node.children.filter((child) => child.name.toLowerCase() !== 'link' && !isLoadingSheet(child));
    for (const [name, value] of Object.entries(node.attributes)) {
      if (LAYOUT_ATTRIBUTE.test(name)) delete node.attributes[name];
      else if (!mayTellOfPerson(node, name)) node.attributes[name] = withoutLoading(value);
    }
  });
}
