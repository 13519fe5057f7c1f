import { ombrixStyleFactory } from '#/core/theme/style-factory';

// A browser reads `flex: 0` as a size of zero, so "takes no free space" is left to the default, which says the same.
export const layoutContainerStyles = ombrixStyleFactory(() => ({
  container: { justifyContent: 'flex-start' },
  containerHorizontal: { flexDirection: 'row' },
  containerVertical: { flexDirection: 'column' },
  spacer: { alignSelf: 'stretch' },
}));
