import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const personalInfoPageStyles = ombrixStyleFactory(
  'features/enrollment/personal-info/personal-info-page-styles',
  (theme) => ({
    ADD_BUTTON_RADIUS: 24,
    ADD_ICON_COLOR: theme.textColor(theme.MAIN_COLOR),
    addDependent: { alignSelf: 'center', marginBottom: theme.DEFAULT_PADDING },
  }),
);
