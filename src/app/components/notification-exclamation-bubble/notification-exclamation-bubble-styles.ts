/*
 * Takes over the number bubble's styles and changes only the bubble's ground, to the theme's issue
 * colour.
 */
import { notificationNumberBubbleStyles } from '#/app/components/notification-number-bubble/notification-number-bubble-styles';
import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const notificationExclamationBubbleStyles = ombrixStyleFactory(
  'app/components/notification-exclamation-bubble/notification-exclamation-bubble-styles',
  (theme) => ({ bubble: { backgroundColor: theme.ISSUE_COLOR } }),
  notificationNumberBubbleStyles,
);
