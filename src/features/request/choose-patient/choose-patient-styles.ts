import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const choosePatientStyles = ombrixStyleFactory((theme) => ({
  sectionTitleContainer: {
    paddingTop: theme.DEFAULT_PADDING,
    paddingBottom: theme.DEFAULT_PADDING / 3,
    paddingHorizontal: theme.DEFAULT_PADDING,
    borderBottomWidth: 1,
    borderBottomColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR,
  },
  sectionTitle: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_XSMALL, color: theme.GREY04_COLOR },
  patientRowContainer: { paddingRight: theme.DEFAULT_PADDING / 2 },
}));
