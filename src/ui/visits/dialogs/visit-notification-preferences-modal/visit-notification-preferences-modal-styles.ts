import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { alertModalStyles } from '#/ui/toolkit/dialogs/alert-modal/alert-modal-styles';

export const visitNotificationPreferencesModalStyles = ombrixStyleFactory(
  (theme) => ({
    container: { width: 400 },
    contentScrollView: { maxHeight: theme.SCREEN_HEIGHT },
    blocks: { alignSelf: 'stretch', gap: 0.75 * theme.DEFAULT_PADDING },
    block: { alignItems: 'center', gap: theme.DEFAULT_PADDING / 4 },
    largeTitle: { ...theme.FONT_LIGHT, fontSize: theme.FONT_SIZE_HUGE, textAlign: 'center' },
    title: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_XMEDIUM, textAlign: 'center' },
    phoneNumber: theme.FONT_SEMIBOLD,
    switches: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      justifyContent: 'center',
      columnGap: 0.75 * theme.DEFAULT_PADDING,
      rowGap: theme.DEFAULT_PADDING / 2,
      paddingVertical: theme.DEFAULT_PADDING / 4,
    },
    hint: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.GREY04_COLOR, textAlign: 'center' },
  }),
  alertModalStyles,
);
