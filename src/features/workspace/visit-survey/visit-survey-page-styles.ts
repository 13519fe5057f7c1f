import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const visitSurveyPageStyles = ombrixStyleFactory(
  'features/workspace/visit-survey/visit-survey-page-styles',
  (theme) => ({
    message: { marginHorizontal: theme.DEFAULT_PADDING, marginTop: theme.DEFAULT_PADDING },
    questionCaption: {
      fontSize: theme.FONT_SIZE_SMALL,
      textAlign: 'center',
      paddingHorizontal: theme.DEFAULT_PADDING,
    },
    shareRow: { flexDirection: 'row', justifyContent: 'space-evenly', paddingTop: theme.DEFAULT_PADDING },
  }),
);
