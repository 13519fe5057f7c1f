import { convertHTML, type HTMLNode } from './html-tree';

const UNSPOKEN = new Set(['script', 'style']);

/** The words of some HTML on one line, for a screen reader. */
export function toSpokenText(source: HTMLNode | string): string {
  const text = convertHTML<string>(source, (node, inner) =>
    UNSPOKEN.has(node.name) ? '' : node.value + inner.join(' '),
  );
  return text.replace(/\s+/g, ' ').trim();
}
