import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { FILL } from '#/framework/theme/style';

export const modalManagerStyles = ombrixStyleFactory((theme) => ({
  fullSize: FILL,
  overlay: { backgroundColor: theme.fadedColor(theme.inverseContrastColor(theme.MAIN_COLOR), 0.5) },
  backdrop: { ...FILL, outlineStyle: 'solid', outlineWidth: 0 },
  modals: { flex: 1 },
  childContainer: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  covered: { display: 'none' },
}));
