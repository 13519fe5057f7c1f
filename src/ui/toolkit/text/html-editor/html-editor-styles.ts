import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { FILL } from '#/framework/theme/style';

export const htmlEditorStyles = ombrixStyleFactory((theme) => ({
  container: { borderWidth: 1, borderColor: theme.DEFAULT_BORDER_COLOR, overflow: 'hidden' },
  webview: { ...FILL },
  // Still laid out, so that its page runs.
  webviewHidden: { opacity: 0 },
  loadingSpinner: { padding: 2 * theme.DEFAULT_PADDING },
}));
