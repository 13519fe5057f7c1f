import { ombrixStyleFactory } from '#/core/theme/style-factory';

// Taps pass through the views to what lies beneath, except on their own buttons.
export const videoStyles = ombrixStyleFactory(() => ({
  sessionContainer: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  publisherContainer: { flexGrow: 1, pointerEvents: 'box-none' },
  subscriberContainer: { flexGrow: 1, pointerEvents: 'box-none' },
}));
