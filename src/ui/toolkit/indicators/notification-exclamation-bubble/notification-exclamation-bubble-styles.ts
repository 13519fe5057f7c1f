import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { notificationNumberBubbleStyles } from '#/ui/toolkit/indicators/notification-number-bubble/notification-number-bubble-styles';

export const notificationExclamationBubbleStyles = ombrixStyleFactory(
  'ui/toolkit/indicators/notification-exclamation-bubble/notification-exclamation-bubble-styles',
  (theme) => ({ bubble: { backgroundColor: theme.ISSUE_COLOR } }),
  notificationNumberBubbleStyles,
);
