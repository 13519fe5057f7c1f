import { ombrixStyleFactory } from '#/core/theme/style-factory';

/** Side by side, since a page's own `paddingLeft` would win over a plain `padding`. */
const NO_INSETS = {
  paddingTop: 0,
  paddingRight: 0,
  paddingBottom: 0,
  paddingLeft: 0,
  marginTop: 0,
  marginRight: 0,
  marginBottom: 0,
  marginLeft: 0,
};

export const multiPageContainerStyles = ombrixStyleFactory((theme) => ({
  container: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', justifyContent: 'flex-start' },
  pageContainer: { flexDirection: 'column', justifyContent: 'flex-start', alignItems: 'center' },
  pageContainerBorder: {
    width: 1,
    alignSelf: 'stretch',
    backgroundColor: theme.transparentColor(theme.inverseContrastColor(theme.MAIN_COLOR)),
  },
  pageMainColumn: { ...NO_INSETS, flexGrow: 0, flexShrink: 1, flexBasis: 'auto' },
  pageMainContext: NO_INSETS,
}));
