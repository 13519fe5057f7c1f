import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const popupStyles = ombrixStyleFactory((theme) => {
  const size = Math.round(theme.DEFAULT_PADDING * 0.45);
  const half = size / 2;
  const radius = theme.DEFAULT_BORDER_RADIUS;

  return {
    container: { backgroundColor: 'transparent' },
    containerWithArrowRight: { paddingLeft: half },
    containerWithArrowLeft: { paddingRight: half },
    containerWithArrowTop: { paddingBottom: half },
    containerWithArrowBottom: { paddingTop: half },
    internalContainer: {
      overflow: 'hidden',
      borderRadius: radius,
      padding: theme.DEFAULT_PADDING * 0.2,
      backgroundColor: theme.contrastColor(theme.MAIN_COLOR),
    },
    // A white box on a white page needs an edge.
    internalContainerFloating: { boxShadow: `0 2px 12px ${theme.transparentColor(theme.BLACK_COLOR, 0.25)}` },

    // A square of four transparent borders, of which the one that faces the body is coloured.
    arrow: { position: 'absolute', width: size, height: size, borderWidth: half, borderColor: 'transparent' },
    arrowHCenter: { left: '50%', marginLeft: -half },
    arrowHLeft: { left: radius },
    arrowHRight: { right: radius },
    arrowVCenter: { top: '50%', marginTop: -half },
    arrowVTop: { top: radius },
    arrowVBottom: { bottom: radius },
    arrowDown: { bottom: -half },
    arrowUp: { top: -half },
    arrowLeft: { left: -half },
    arrowRight: { right: -half },
  };
});
