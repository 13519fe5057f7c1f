/*
 * Stacks headers above pages: the headers keep their natural height and the pages share out the
 * rest. Each page is an absolute fill, so pages can lie over one another during a change, clipped
 * at the edges of their container.
 */
import { ombrixStyleFactory } from '#/core/theme/style-factory';

const COVER = { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 } as const;

export const navigatorStyles = ombrixStyleFactory('app/components/navigator/navigator-styles', (theme) => ({
  HEADER_HEIGHT_LIMIT: 1.15 * theme.DEFAULT_FULL_HEADER_HEIGHT,
  container: { flex: 1, backgroundColor: theme.contrastColor(theme.MAIN_COLOR) },
  waiting: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  headerSlot: { overflow: 'hidden' },
  headers: { flexGrow: 0, flexShrink: 0, flexBasis: 'auto' },
  fadingHeader: { ...COVER, zIndex: 10 },
  pages: { flex: 1, overflow: 'hidden' },
  page: COVER,
  scene: { flex: 1, overflow: 'hidden' },
  sceneScroller: { flex: 1 },
  sceneContent: { flexGrow: 1 },
}));
