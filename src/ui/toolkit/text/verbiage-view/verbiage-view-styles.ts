import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { buttonStyles } from '#/ui/toolkit/buttons/button/button-styles';
import { genericModalStyles } from '#/ui/toolkit/dialogs/generic-modal/generic-modal-styles';
import { pageHeaderStyles } from '#/ui/toolkit/layout/page-header/page-header-styles';
import { getBuiltInRules, getThemeRules } from './content-rules';

export const verbiageViewStyles = ombrixStyleFactory(
  (theme, header, button, modal) => ({
    BUILT_IN_RULES: getBuiltInRules(theme, header, button, modal),
    THEME_RULES: getThemeRules(theme),
    textViewStyle: {
      ...theme.FONT_REGULAR,
      fontSize: theme.FONT_SIZE_XMEDIUM,
      color: theme.textColor(theme.contrastColor(theme.MAIN_COLOR)),
      overflow: 'hidden',
    },
    // Web content has no size of its own: it takes the room that there is.
    webview: { width: '100%', flexShrink: 1, backgroundColor: 'transparent' },
    scrollingWebview: { flexGrow: 1, minHeight: theme.DEFAULT_BUTTON_HEIGHT },
  }),
  [],
  [pageHeaderStyles, buttonStyles, genericModalStyles],
);
