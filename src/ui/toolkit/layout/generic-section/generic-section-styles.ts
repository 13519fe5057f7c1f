import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const genericSectionStyles = ombrixStyleFactory((theme) => {
  const inset = Math.trunc(0.666 * theme.DEFAULT_PADDING);
  return {
    container: { flexDirection: 'column', alignItems: 'stretch' },
    subHeader: {
      flexDirection: 'row',
      alignItems: 'center',
      minHeight: 40,
      paddingLeft: inset,
      paddingRight: inset,
      backgroundColor: theme.fadedColor(theme.inverseContrastColor(theme.MAIN_COLOR)),
    },
    headerContainer: { flex: 1 },
    headLine: { fontSize: theme.FONT_SIZE_SMALL },
    altCaptionContainer: { alignItems: 'center', justifyContent: 'center', marginLeft: inset },
    childContainer: {},
  };
});
