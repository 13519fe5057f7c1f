import {
  createStyleSheet,
  type Declarations,
  type EntriesOfEach,
  type KnownProperties,
  type MergedEntries,
  type Sheet,
  type SheetList,
} from '#/framework/theme/style-sheet';
import type { ThemeTable } from './theme-properties';

/**
 * Declares a component's style sheet. The builder gets the theme's table, then the entries of each sheet in
 * `mergeStyles` (which the new sheet inherits), then those of each sheet in `resolveStyles` (which it only reads).
 *
 *     export const cardStyles = ombrixStyleFactory((theme, panel) => ({
 *       GAP: theme.DEFAULT_PADDING / 2,
 *       title: { color: theme.MAIN_COLOR, tablet: { fontSize: theme.FONT_SIZE_LARGE } },
 *     }), panelStyles);
 */
export function ombrixStyleFactory<
  Own extends Declarations,
  const Parents extends Sheet | readonly Sheet[] = [],
  const Read extends Sheet | readonly Sheet[] = [],
>(
  build: (
    theme: ThemeTable,
    ...sheets: [...EntriesOfEach<SheetList<Parents>>, ...EntriesOfEach<SheetList<Read>>]
  ) => Own & NoInfer<KnownProperties<Own>>,
  mergeStyles?: Parents,
  resolveStyles?: Read,
): Sheet<MergedEntries<SheetList<Parents>, Own>> {
  return createStyleSheet(build, { mergeStyles, resolveStyles });
}
