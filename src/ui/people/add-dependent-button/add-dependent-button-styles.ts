import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const addDependentButtonStyles = ombrixStyleFactory((theme) => ({
  RADIUS: 24,
  ICON_COLOR: theme.textColor(theme.MAIN_COLOR),
  container: { alignSelf: 'center', marginBottom: theme.DEFAULT_PADDING },
}));
