import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const helpFragmentStyles = ombrixStyleFactory((theme) => ({
  ROOT_ELEMENT_WIDTH: theme.APP_WIDTH - 2 * theme.DEFAULT_PADDING,
  container: { flexGrow: 1, flexShrink: 1, alignSelf: 'stretch' },
  htmlView: { flexGrow: 1, flexShrink: 1 },
}));
