import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const pageHeaderStyles = ombrixStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  const text = {
    maxWidth: '100%',
    textAlign: 'center',
    paddingLeft: padding,
    paddingRight: padding,
    color: theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 6),
  } as const;

  return {
    pageHeader: {
      alignItems: 'center',
      justifyContent: 'center',
      paddingTop: padding + theme.DEFAULT_TOP_PADDING,
      paddingBottom: padding,
      tablet: { paddingLeft: 2 * padding, paddingRight: 2 * padding },
    },
    pageHeaderContainer: {},
    pageHeaderIcon: { fontSize: 32, marginBottom: 0.4375 * padding },
    pageTitleText: { ...theme.FONT_LIGHT, ...text, fontSize: theme.FONT_SIZE_LARGE },
    pageDescriptionText: { ...theme.FONT_REGULAR, ...text, fontSize: theme.FONT_SIZE_SMALL, paddingTop: padding / 4 },
  };
});
