import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const verifyLocationPageStyles = ombrixStyleFactory((theme) => ({
  forcedGeoblockDescription: { ...theme.FONT_LIGHT, fontSize: theme.FONT_SIZE_XXLARGE },
  notice: {
    padding: theme.DEFAULT_PADDING,
    textAlign: 'center',
    fontSize: theme.FONT_SIZE_XSMALL,
    color: theme.GREY04_COLOR,
  },
}));
