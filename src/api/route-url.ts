type Piece = string | number | null | undefined;

/** Where a route goes. Only the functions below make one, so no argument reaches a URL unencoded. */
export interface RouteURL {
  readonly text: string;
  /** `service`: below the engine's versioned prefix; `root`: directly below its host. An absolute text ignores both. */
  readonly base: 'service' | 'root';
  /** The text without anything that could be a secret. */
  readonly loggable: string;
}

function encodePiece(piece: Piece): string {
  const text = String(piece ?? '');
  // Dots stay dots however they are encoded, and an empty piece would name the whole collection.
  if (/^\.{0,2}$/.test(text)) throw new Error('A request was made with a missing or invalid identifier');
  return encodeURIComponent(text).replaceAll('%3A', ':');
}

function fill(base: RouteURL['base'], texts: TemplateStringsArray, pieces: Piece[]): RouteURL {
  const join = (write: (piece: Piece) => string) =>
    texts.reduce((filled, text, index) => filled + write(pieces[index - 1]) + text);
  return {
    base,
    text: join(encodePiece),
    loggable: join((piece) => (typeof piece === 'number' ? String(piece) : '*')),
  };
}

/** A path below the engine's prefix, every piece encoded: path`/users/${userID}/cards`. */
export function path(texts: TemplateStringsArray, ...pieces: Piece[]): RouteURL {
  return fill('service', texts, pieces);
}

/** Like `path`, but at the root of the host, without the version prefix. */
export function rootPath(texts: TemplateStringsArray, ...pieces: Piece[]): RouteURL {
  return fill('root', texts, pieces);
}

/** An address that configuration gives whole. Never for text from a link or a form. */
export function configuredURL(text: string): RouteURL {
  const host = /^https?:\/\/(?:[^/?#]*@)?([^/?#]*)/i.exec(text)?.[1];
  return { text, base: 'service', loggable: host ? `https://${host}/*` : '/*' };
}

export function isAbsoluteURL(text: string): boolean {
  return /^https?:\/\//i.test(text);
}

export function buildURL(base: string, piece: string): string {
  return `${base.replace(/\/+$/, '')}/${piece.replace(/^\/+/, '')}`;
}

/** A configured host as an https location. Any other scheme fails with the refusal followed by the host. */
export function toSecureLocation(host: string, refusal: string): string {
  const location = /^(\/|[a-z]+:\/\/)/i.test(host) ? host : `https://${host}`;
  if (!/^https:/i.test(location)) throw new Error(refusal + host);
  return location;
}
