import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const addDependentButtonStyles = ombrixStyleFactory(
  'ui/people/add-dependent-button/add-dependent-button-styles',
  (theme) => ({
    RADIUS: 24,
    ICON_COLOR: theme.textColor(theme.MAIN_COLOR),
    container: { alignSelf: 'center', marginBottom: theme.DEFAULT_PADDING },
  }),
);
