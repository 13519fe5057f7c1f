import type { StyleValue } from '#/framework/theme/style';

/** A `calculateParentContainerStyle` for a sheet along the bottom edge of the screen. */
export function alignToBottom(): StyleValue {
  return { justifyContent: 'flex-end', alignItems: 'stretch' };
}
