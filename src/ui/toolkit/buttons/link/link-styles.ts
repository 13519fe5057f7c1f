import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const linkStyles = ombrixStyleFactory((theme) => ({
  LINK_HIT_SLOP: theme.DEFAULT_PADDING / 4,
  linkWrapper: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    maxWidth: '100%',
    backgroundColor: 'transparent',
  },
  linkText: {
    ...theme.FONT_REGULAR,
    flexShrink: 1,
    minWidth: 0,
    fontSize: theme.DEFAULT_FONT_SIZE,
    textAlign: 'center',
  },
  defaultLinkText: { color: theme.MAIN_COLOR },
  whiteLinkText: { color: theme.contrastColor(theme.MAIN_COLOR) },
  darkLinkText: { color: theme.ALT2_COLOR },
  cancelLinkText: { color: theme.ERROR_COLOR },
  errorLinkText: { color: theme.ERROR_COLOR },
}));
