import { ombrixStyleFactory } from '#/core/theme/style-factory';

const STACK = { flexDirection: 'column', justifyContent: 'flex-start', alignItems: 'stretch' } as const;

/** Spelt out, because `flex: 0` collapses a view in the browser. */
const OWN_SIZE = { flexGrow: 0, flexShrink: 0 } as const;

export const ombrixStyles = ombrixStyleFactory((theme) => ({
  ombrixComponent: {
    ...STACK,
    ...OWN_SIZE,
    position: 'relative',
    top: 0,
    left: 0,
    width: theme.APP_WIDTH,
    height: theme.APP_HEIGHT,
    backgroundColor: theme.backgroundColor,
    zIndex: 100,
  },
  ombrixNotReady: { alignItems: 'center', justifyContent: 'center' },
  mainView: { flex: 1, flexDirection: 'row', alignItems: 'stretch', zIndex: 0 },
  toastContainer: { ...STACK, ...OWN_SIZE, zIndex: 11100, overflow: 'hidden' },
  toastChildContainer: STACK,
}));
