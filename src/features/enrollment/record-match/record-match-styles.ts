import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const recordMatchStyles = ombrixStyleFactory((theme) => ({
  centredText: { fontSize: theme.DEFAULT_FONT_SIZE, textAlign: 'center', paddingHorizontal: theme.DEFAULT_PADDING },
  choiceQuestion: {
    ...theme.FONT_SEMIBOLD,
    fontSize: theme.FONT_SIZE_XSMALL,
    paddingBottom: theme.DEFAULT_PADDING / 2,
  },
  resendQuestion: { paddingTop: theme.DEFAULT_PADDING },
  lineLink: { alignSelf: 'center', padding: theme.DEFAULT_PADDING / 4 },
  assistance: { paddingBottom: theme.DEFAULT_PADDING },
}));
