import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { popupStyles } from '#/ui/toolkit/overlays/popup/popup-styles';

export const tooltipStyles = ombrixStyleFactory(
  (theme) => ({
    internalContainer: { maxWidth: theme.TOOLTIP_MAX_WIDTH, backgroundColor: theme.GREY06_COLOR },
    tooltipContainer: {},
    tooltipCaption: {
      ...theme.FONT_LIGHT,
      fontSize: theme.FONT_SIZE_SMALL,
      color: theme.textColor(theme.GREY06_COLOR, 5),
      textAlign: 'center',
      paddingHorizontal: theme.DEFAULT_PADDING / 4,
      paddingVertical: theme.DEFAULT_PADDING / 6,
    },
  }),
  popupStyles,
);
