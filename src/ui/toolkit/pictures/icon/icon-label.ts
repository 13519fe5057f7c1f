import { capitalize } from '#/core/utils/text';

/** The last resort for naming a control that shows only an icon: "arrow-left|back" gives "Arrow left". */
export function getIconLabel(icon: string | null | undefined): string | undefined {
  return icon ? capitalize(icon.replace(/\|.*/, '').replace(/[-_]+/g, ' ')) : undefined;
}
