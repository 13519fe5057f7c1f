import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const visitInfoFragmentStyles = ombrixStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  return {
    STAR_SIZE: 20,
    headerText: { ...theme.FONT_LIGHT, fontSize: theme.FONT_SIZE_MEDIUM, marginTop: padding },
    question: { marginTop: 0.75 * padding },
    firstQuestion: { marginTop: padding / 4 },
    caption: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_XSMALL, color: theme.MAIN_COLOR },
    answer: { fontSize: theme.FONT_SIZE_SMALL, marginTop: 2 },
    loadingSpinner: { alignItems: 'center', justifyContent: 'center', padding },
    italicText: theme.FONT_ITALIC,
    ratingField: { justifyContent: 'flex-start', paddingHorizontal: 0, paddingVertical: 0, minHeight: 0 },
  };
});
