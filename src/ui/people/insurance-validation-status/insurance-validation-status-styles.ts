import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const insuranceValidationStatusStyles = ombrixStyleFactory((theme) => {
  const muted = { fontSize: theme.FONT_SIZE_TINY, color: theme.textColor(theme.backgroundColor, 3) };
  return {
    insuranceContainer: { flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-start' },
    insuranceIcon: { ...muted, marginRight: theme.DEFAULT_PADDING / 4 },
    insuranceText: { ...muted, flexShrink: 1 },
    insuranceNotVerified: { color: theme.ERROR_COLOR },
  };
});
