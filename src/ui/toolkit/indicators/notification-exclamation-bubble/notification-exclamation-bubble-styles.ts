import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { notificationNumberBubbleStyles } from '#/ui/toolkit/indicators/notification-number-bubble/notification-number-bubble-styles';

export const notificationExclamationBubbleStyles = ombrixStyleFactory(
  (theme) => ({ bubble: { backgroundColor: theme.ISSUE_COLOR } }),
  notificationNumberBubbleStyles,
);
