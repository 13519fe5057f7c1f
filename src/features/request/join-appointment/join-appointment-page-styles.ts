import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const joinAppointmentPageStyles = ombrixStyleFactory((theme) => ({
  notice: {
    flexGrow: 1,
    justifyContent: 'space-around',
    paddingTop: theme.DEFAULT_PADDING,
    backgroundColor: theme.contrastColor(theme.MAIN_COLOR),
  },
  information: { alignItems: 'center', gap: theme.DEFAULT_PADDING / 4, paddingHorizontal: theme.DEFAULT_PADDING },
  noticeIcon: { fontSize: 70, color: theme.ALT2_COLOR },
  noticeText: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_SMALL, textAlign: 'center', maxWidth: '100%' },
  providerCard: { paddingHorizontal: theme.DEFAULT_PADDING },
}));
