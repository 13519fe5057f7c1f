import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const insurancePageStyles = ombrixStyleFactory((theme) => ({
  spinner: { alignItems: 'center', padding: 2 * theme.DEFAULT_PADDING },
  contact: { alignItems: 'center', padding: theme.DEFAULT_PADDING },
  contactText: { textAlign: 'center', fontSize: theme.FONT_SIZE_SMALL },
  phoneRow: { flexDirection: 'row', alignItems: 'center', paddingTop: theme.DEFAULT_PADDING / 2 },
  phoneIcon: { fontSize: theme.FONT_SIZE_MEDIUM, color: theme.MAIN_COLOR, marginRight: theme.DEFAULT_PADDING / 4 },
}));
