import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { genericModalStyles } from '../generic-modal/generic-modal-styles';

export const alertModalStyles = ombrixStyleFactory((theme) => {
  const maxWidth = theme.SCREEN_WIDTH - 2 * theme.DEFAULT_PADDING;
  return {
    // Buttons share the width they are given, so a short message must not squeeze their captions.
    defaultConstraints: { minWidth: Math.min(300, maxWidth) },
    container: { maxWidth },
    contentText: { textAlign: 'center' },
  };
}, genericModalStyles);
