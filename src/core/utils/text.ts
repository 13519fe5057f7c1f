import { isPrimitive } from './values';

type MaybeText = string | null | undefined;

export function capitalize<T extends string>(text: T | null | undefined): Capitalize<T> {
  return (text ? text.charAt(0).toUpperCase() + text.slice(1) : '') as Capitalize<T>;
}

/** Capitalises the first letter of the text, or of each of its words. */
export function prettify(text: MaybeText, eachWord = false): string {
  return eachWord ? (text ?? '').replace(/\S+/g, capitalize) : capitalize(text);
}

/** "first_name" gives "firstName": whatever separates the words goes, and the next one begins with a capital. */
export function toCamelCase(text: string): string {
  return text.replace(/[^a-z\d]+(.?)/gi, (_gap, letter: string) => letter.toUpperCase());
}

/** Pads with leading zeros. */
export function prefixPad(value: string | number, length: number): string {
  return String(value).padStart(length, '0');
}

export function digitsOf(value: string | number | null | undefined): string {
  return String(value ?? '').replace(/\D/g, '');
}

export function regExpEscape(text: string): string {
  return text.replace(/[\\^$.*+?()[\]{}|/]/g, '\\$&');
}

const HTML_ENTITIES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' };

/** Makes a text safe to stand in markup, as content or as a quoted attribute value. */
export function escapeHTML(text: MaybeText): string {
  return (text ?? '').replace(/[&<>"']/g, (character) => HTML_ENTITIES[character] ?? character);
}

/** A verbiage view also fills in {expressions} and !!KEYS!!, which a name must not be able to start. */
export function escapeForVerbiage(text: MaybeText): string {
  return escapeHTML(text).replace(/[{}!]/g, (character) => `&#${character.charCodeAt(0)};`);
}

/** Empty for anything that is no text, number or flag. */
export function toText(value: unknown): string {
  return isPrimitive(value) ? String(value) : '';
}
