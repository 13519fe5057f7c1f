import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const loadingSpinnerStyles = ombrixStyleFactory((theme) => ({
  SPINNER_CONTRAST_COLOR: theme.contrastColor(theme.MAIN_COLOR),
  SPINNER_INVERSE_CONTRAST_COLOR: theme.inverseContrastColor(theme.MAIN_COLOR),
  spinnerMessageStyle: { color: theme.MAIN_COLOR, textAlign: 'center', flex: 1, marginTop: 10 },
  containerStyle: { alignItems: 'center', justifyContent: 'center' },
}));
