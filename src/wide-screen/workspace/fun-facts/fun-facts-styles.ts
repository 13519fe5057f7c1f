import { ombrixStyleFactory } from '#/core/theme/style-factory';

const FUN_FACTS_CONTAINER_WIDTH = 400;

export const funFactsStyles = ombrixStyleFactory((theme) => ({
  container: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: theme.DEFAULT_PADDING,
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
  card: {
    width: '100%',
    maxWidth: FUN_FACTS_CONTAINER_WIDTH,
    flexDirection: 'row',
    alignItems: 'center',
    gap: theme.DEFAULT_PADDING / 2,
    padding: theme.DEFAULT_PADDING,
    borderWidth: 1,
    borderRadius: theme.DEFAULT_BORDER_RADIUS,
    borderColor: theme.GREY03_COLOR,
    backgroundColor: 'white',
  },
  bulb: { fontSize: theme.FONT_SIZE_HUGE, color: theme.MAIN_COLOR },
  texts: { flexGrow: 1, flexShrink: 1 },
  heading: { ...theme.FONT_SEMIBOLD },
  closeButton: { position: 'absolute', top: 0, right: 0 },
}));
