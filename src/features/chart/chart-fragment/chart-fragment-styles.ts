import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const chartFragmentStyles = ombrixStyleFactory((theme) => ({
  container: { alignItems: 'stretch', width: '100%' },
  // In line with the form below it.
  complaint: { tablet: { marginHorizontal: theme.DEFAULT_TABLET_PADDING } },
  spinner: { padding: theme.DEFAULT_PADDING, alignItems: 'center' },
  addenda: { paddingHorizontal: theme.DEFAULT_PADDING },
  addendumTitle: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_SMALL, paddingTop: theme.DEFAULT_PADDING },
  addendumTime: {
    fontSize: theme.FONT_SIZE_XXSMALL,
    color: theme.GREY04_COLOR,
    paddingTop: theme.DEFAULT_PADDING / 2,
  },
  addendumText: { fontSize: theme.FONT_SIZE_SMALL },
  addendumField: { borderWidth: 1, borderColor: theme.GREY03_COLOR },
  addendumInput: { borderBottomWidth: 0 },
  buttonsContainer: {},
  boldText: theme.FONT_SEMIBOLD,
  triggerButton: {},
  triggerButtonCaption: { color: theme.ERROR_COLOR },
}));
