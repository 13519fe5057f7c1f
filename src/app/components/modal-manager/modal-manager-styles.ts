/*
 * Styles for stacked modals: absolute fills, a half-transparent overlay colour derived from the
 * main colour, and `covered`, which hides a view from layout without unmounting it.
 */
import { ombrixStyleFactory } from '#/core/theme/style-factory';

const FILL = { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 } as const;

export const modalManagerStyles = ombrixStyleFactory('app/components/modal-manager/modal-manager-styles', (theme) => ({
  fullSize: FILL,
  overlay: { backgroundColor: theme.fadedColor(theme.inverseContrastColor(theme.MAIN_COLOR), 0.5) },
  backdrop: { ...FILL, outlineStyle: 'solid', outlineWidth: 0 },
  childContainer: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  covered: { display: 'none' },
}));
