import { Parser } from 'htmlparser2';

/** The node-type codes of the DOM standard. */
export const ELEMENT_NODE = 1;
const TEXT_NODE = 3;
export const DOCUMENT_NODE = 9;

type NodeType = typeof ELEMENT_NODE | typeof TEXT_NODE | typeof DOCUMENT_NODE;

const VOID_ELEMENTS = new Set(
  'area base br col command embed hr img input keygen link meta param source track wbr'.split(' '),
);
const RAW_TEXT_ELEMENTS = new Set('style script xmp iframe noembed noframes plaintext'.split(' '));

/** Elements nested deeper are unwrapped, so that no content can overflow the stack of a walk over the tree. */
const MAX_DEPTH = 256;

const ENTITIES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', '\u00a0': '&nbsp;' };
const toEntity = (character: string) => ENTITIES[character] ?? character;
const escapeText = (text: string) => text.replace(/[&<>\u00a0]/g, toEntity);
const escapeAttribute = (value: string) => value.replace(/[&<>"\u00a0]/g, toEntity);

/** A document, element or text. Its holder may change `name`, `attributes` and `children`; the markup follows. */
export class HTMLNode {
  readonly id: number;
  parent: HTMLNode | undefined;
  /** The tag name, "#document" for the document, and empty for text. */
  name = '';
  attributes: Record<string, string> = {};
  children: HTMLNode[] = [];
  /** The text of a text node. */
  value = '';

  private readonly counter: { lastID: number };

  constructor(
    readonly type: NodeType,
    parent?: HTMLNode,
  ) {
    this.counter = parent?.counter ?? { lastID: 0 };
    this.id = ++this.counter.lastID;
    this.parent = parent;
    parent?.children.push(this);
  }

  get innerHTML(): string {
    return this.type === TEXT_NODE ? this.value : this.children.map(toMarkup).join('');
  }

  set innerHTML(html: string) {
    if (this.type === TEXT_NODE) {
      this.value = html;
      return;
    }
    this.children = parseHTML(html).children;
    for (const child of this.children) child.parent = this;
  }

  get innerText(): string {
    return this.type === TEXT_NODE ? this.value : this.children.map((child) => child.innerText).join('');
  }

  set innerText(text: string) {
    if (this.type === TEXT_NODE) {
      this.value = text;
      return;
    }
    this.children = [];
    new HTMLNode(TEXT_NODE, this).value = text;
  }
}

function toMarkup(node: HTMLNode): string {
  if (node.type === TEXT_NODE) {
    return RAW_TEXT_ELEMENTS.has(node.parent?.name.toLowerCase() ?? '') ? node.value : escapeText(node.value);
  }
  const name = node.name.toLowerCase();
  const attributes = Object.entries(node.attributes).map(([key, value]) => ` ${key}="${escapeAttribute(value)}"`);
  const opening = `<${name}${attributes.join('')}>`;
  return VOID_ELEMENTS.has(name) ? opening : `${opening}${node.innerHTML}</${name}>`;
}

/** The document of that markup. Malformed markup gives what can be made of it and never throws. */
export function parseHTML(html: string): HTMLNode {
  const root = new HTMLNode(DOCUMENT_NODE);
  root.name = '#document';
  let current = root;
  let depth = 0;

  const parser = new Parser(
    {
      // The tokenizer also opens, and later closes, a tag that the end of the text cuts short.
      onopentagname(name) {
        if (++depth > MAX_DEPTH) return;
        current = new HTMLNode(ELEMENT_NODE, current);
        current.name = name;
      },
      onopentag(_name, attributes) {
        if (depth <= MAX_DEPTH) current.attributes = attributes;
      },
      ontext(text) {
        // A text arrives in pieces, cut at each character reference.
        const last = current.children.at(-1);
        (last?.type === TEXT_NODE ? last : new HTMLNode(TEXT_NODE, current)).value += text;
      },
      onclosetag() {
        if (depth-- <= MAX_DEPTH) current = current.parent ?? root;
      },
    },
    { decodeEntities: true, recognizeSelfClosing: true },
  );
  parser.end(html);
  return root;
}

export type HTMLVisitor<Result> = (
  node: HTMLNode,
  childResults: NonNullable<Result>[],
  parent: HTMLNode | undefined,
  depth: number,
) => Result;

/** Visits every node after its children, with their truthy results, and gives the root's result. */
export function convertHTML<Result>(source: HTMLNode | string, visit: HTMLVisitor<Result>): Result {
  function convert(node: HTMLNode, depth: number): Result {
    const results = node.children.map((child) => convert(child, depth + 1));
    const truthy = results.filter((result): result is NonNullable<Result> => Boolean(result));
    return visit(node, truthy, node.parent, depth);
  }
  return convert(typeof source === 'string' ? parseHTML(source) : source, 0);
}
