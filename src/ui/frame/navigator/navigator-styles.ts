import { Platform } from 'react-native';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { FILL } from '#/framework/theme/style';

/** A browser would scroll the next page into view, for a focus or a scripted click, before it slides in. */
const NEVER_SCROLLS: object = Platform.OS === 'web' ? { overflow: 'clip' } : {};

export const navigatorStyles = ombrixStyleFactory((theme) => ({
  HEADER_HEIGHT_LIMIT: 1.15 * theme.DEFAULT_FULL_HEADER_HEIGHT,
  container: { flex: 1, backgroundColor: theme.contrastColor(theme.MAIN_COLOR) },
  waiting: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  headerSlot: { overflow: 'hidden' },
  headers: { flexGrow: 0, flexShrink: 0, flexBasis: 'auto' },
  fadingHeader: { ...FILL, zIndex: 10 },
  pages: { flex: 1, overflow: 'hidden', ...NEVER_SCROLLS },
  page: FILL,
  scene: { flex: 1, overflow: 'hidden' },
  sceneScroller: { flex: 1 },
  sceneContent: { flexGrow: 1 },
}));
