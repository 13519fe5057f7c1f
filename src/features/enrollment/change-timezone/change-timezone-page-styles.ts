import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const changeTimezonePageStyles = ombrixStyleFactory((theme) => ({
  label: { textAlign: 'center', fontSize: theme.FONT_SIZE_XSMALL, color: theme.GREY04_COLOR },
  defaultZone: {
    ...theme.FONT_SEMIBOLD,
    textAlign: 'center',
    fontSize: theme.FONT_SIZE_XMEDIUM,
    paddingBottom: theme.DEFAULT_PADDING,
  },
}));
