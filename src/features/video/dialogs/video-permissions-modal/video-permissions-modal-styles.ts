/*
 * Styles for the camera help dialog, whose steps share one centred column and differ in what they
 * put into it.
 */
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { alertModalStyles } from '#/ui/toolkit/dialogs/alert-modal/alert-modal-styles';

/**
 * The video box takes the full width up to 450 and derives its height from the ratio: 283 at 450,
 * about 189 at 300. The picture also narrows below 278 but keeps its height of 108.
 */
export const videoPermissionsModalStyles = ombrixStyleFactory(
  (theme) => ({
    container: { width: 500 },
    step: { alignSelf: 'stretch', alignItems: 'center', gap: 0.75 * theme.DEFAULT_PADDING },
    title: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_XHUGE, textAlign: 'center' },
    description: { fontSize: theme.FONT_SIZE_MEDIUM, textAlign: 'center' },
    emphasis: theme.FONT_SEMIBOLD,
    picture: { width: 278, maxWidth: '100%', height: 108 },
    video: {
      width: '100%',
      maxWidth: 450,
      aspectRatio: 450 / 283,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: theme.DEFAULT_BORDER_RADIUS,
      backgroundColor: theme.GREY06_COLOR,
    },
    videoIcon: { fontSize: theme.FONT_SIZE_MEGA, color: theme.GREY06_TEXT_COLOR },
    helpIcon: { fontSize: 100, color: theme.MAIN_COLOR },
    supportButton: { alignSelf: 'stretch' },
  }),
  alertModalStyles,
);
