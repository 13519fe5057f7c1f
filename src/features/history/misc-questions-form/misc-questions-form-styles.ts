import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const miscQuestionsFormStyles = ombrixStyleFactory((theme) => ({
  container: { alignItems: 'stretch' },
  formContainer: {},
  answers: { paddingHorizontal: theme.DEFAULT_PADDING, paddingTop: theme.DEFAULT_PADDING / 2 },
  question: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_XSMALL, paddingTop: theme.DEFAULT_PADDING / 2 },
  answer: { fontSize: theme.FONT_SIZE_SMALL },
  italicText: { ...theme.FONT_ITALIC, color: theme.GREY04_COLOR },
  buttonsContainer: {},
  saveButton: {},
  cancelButton: {},
  spinner: { padding: theme.DEFAULT_PADDING, alignItems: 'center' },
  updatedAtText: {
    ...theme.FONT_ITALIC,
    fontSize: theme.FONT_SIZE_XXSMALL,
    color: theme.GREY04_COLOR,
    textAlign: 'center',
    paddingBottom: theme.DEFAULT_PADDING / 2,
  },
}));
