import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const visitSurveyPageStyles = ombrixStyleFactory((theme) => ({
  message: { marginHorizontal: theme.DEFAULT_PADDING, marginTop: theme.DEFAULT_PADDING },
  questionCaption: {
    fontSize: theme.FONT_SIZE_SMALL,
    textAlign: 'center',
    paddingHorizontal: theme.DEFAULT_PADDING,
  },
  surveyQuestion: { paddingHorizontal: theme.DEFAULT_PADDING },
  // The caption above leaves it empty, and a mere grey area wouldn't pass for a field.
  typedAnswer: {
    borderWidth: theme.DEFAULT_BORDER_WIDTH,
    borderColor: theme.GREY03_COLOR,
    borderRadius: theme.DEFAULT_BORDER_RADIUS,
  },
  shareRow: { flexDirection: 'row', justifyContent: 'space-evenly', paddingTop: theme.DEFAULT_PADDING },
}));
