import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const listStyles = ombrixStyleFactory(() => ({
  list: { flexGrow: 1, flexShrink: 0 },
  // In a browser, a list that can't shrink grows to the height of all its rows and never scrolls.
  scrollingList: { flexShrink: 1 },
  item: { overflow: 'hidden' },
}));
