import type { LayoutContextSpec } from '#/component/layout-context';
import type { StyleValue } from '#/framework/theme/style';

export interface HeaderLine {
  text: string;
  textStyle?: StyleValue | ((line: HeaderLine, index: number) => StyleValue);
  layoutContext?: LayoutContextSpec;
}

type HeaderEntry = string | number | boolean | HeaderLine | null | undefined;

/** A text, whose line breaks part the lines; one line record; or a list of lines. */
export type HeaderText = HeaderEntry | readonly HeaderEntry[];

function toEntries(value: HeaderText): readonly HeaderEntry[] {
  if (typeof value === 'object') return [value].flat();
  // False is what `condition && text` leaves.
  if (value === undefined || value === false) return [];
  return String(value)
    .split(/[\r\n]+/)
    .map((line) => line.trim());
}

const withFullStop = (text: string) => (text === '' || /[!.?]$/.test(text) ? text : `${text}.`);

/** The lines of a title or a description; unless they are to stay unchanged, each ends as a sentence does. */
export function toHeaderLines(value: HeaderText, unchanged: boolean): HeaderLine[] {
  return toEntries(value).flatMap((entry) => {
    if (!entry && entry !== 0) return [];
    const line = typeof entry === 'object' ? entry : { text: String(entry) };
    return { ...line, text: unchanged ? line.text : withFullStop(line.text) };
  });
}
