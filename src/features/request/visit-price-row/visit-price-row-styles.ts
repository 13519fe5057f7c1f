import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { expandableRowStyles } from '#/ui/toolkit/lists/expandable-row/expandable-row-styles';

export const visitPriceRowStyles = ombrixStyleFactory(
  (theme, expandable) => ({
    arrowContainer: { ...expandable.arrowContainer, height: theme.FONT_SIZE_MEDIUM * theme.FONT_HEIGHT_RATIO },
    total: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_MEDIUM },
    header: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_XSMALL, marginTop: theme.DEFAULT_PADDING / 2 },
    line: { fontSize: theme.FONT_SIZE_XSMALL },
    label: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.GREY04_COLOR },
  }),
  expandableRowStyles,
);
