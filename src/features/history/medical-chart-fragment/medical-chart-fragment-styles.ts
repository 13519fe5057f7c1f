import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const medicalChartFragmentStyles = ombrixStyleFactory((theme) => ({
  container: { alignItems: 'stretch' },
  addIcon: { fontSize: 25, color: theme.SUCCESS_COLOR },
  suggestionsLink: { alignSelf: 'center', paddingVertical: theme.DEFAULT_PADDING / 2 },
  spinner: { padding: theme.DEFAULT_PADDING, alignItems: 'center' },
  buttonsContainer: {},
  saveButton: {},
  cancelButton: {},
  updatedAtText: {
    fontSize: theme.FONT_SIZE_XXSMALL,
    color: theme.GREY04_COLOR,
    textAlign: 'center',
    paddingBottom: theme.DEFAULT_PADDING / 2,
  },
}));
