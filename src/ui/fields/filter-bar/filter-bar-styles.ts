import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const filterBarStyles = ombrixStyleFactory((theme) => ({
  container: { flexDirection: 'row', flexGrow: 0, flexShrink: 0 },
  rightContainer: { flex: 1 },
  searchField: { alignSelf: 'stretch' },
  searchIcon: { color: theme.GREY04_COLOR },
}));
