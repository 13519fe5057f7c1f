import { capitalize } from '#/core/utils/text';

declare const generated: unique symbol;
/** A name put together at run time; where the sheet has no such entry it adds nothing. */
export type GeneratedStyleName = string & { readonly [generated]: true };

/** Flag names, or records whose true entries name flags. */
export type StyleFlags = string | readonly string[] | Readonly<Record<string, unknown>> | false | null | undefined;

function toFlagNames(flags: StyleFlags): readonly string[] {
  if (!flags) return [];
  if (typeof flags === 'string') return [flags];
  if (Array.isArray(flags)) return flags;
  return Object.entries(flags).flatMap(([name, isSet]) => (isSet ? [name] : []));
}

/** For "white", "caption" and `focussed`: caption, whiteCaption, captionFocussed, whiteCaptionFocussed. */
export function generateStyleNames(
  theme: string | null | undefined,
  part: string,
  ...flags: StyleFlags[]
): GeneratedStyleName[] {
  const bases = theme ? [part, theme + capitalize(part)] : [part];
  const flagged = flags.flatMap(toFlagNames).flatMap((flag) => bases.map((base) => base + capitalize(flag)));
  return [...bases, ...flagged] as GeneratedStyleName[];
}
