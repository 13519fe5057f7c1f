import { ombrixStyleFactory } from '#/core/theme/style-factory';

const BUTTON_ICON_SIZE = 15;

export const scrollableDateSelectorStyles = ombrixStyleFactory((theme) => {
  const centred = { alignItems: 'center', justifyContent: 'center' } as const;
  return {
    MIN_BUBBLE_SIZE_RATIO: 0.5,
    SPACING_RATIO: 1.2,
    BUTTON_ICON_SIZE,

    container: { flexDirection: 'row', alignItems: 'center', alignSelf: 'stretch' },
    arrow: { ...centred, width: 1.5 * BUTTON_ICON_SIZE },
    strip: { flex: 1, overflow: 'hidden' },
    bubble: { position: 'absolute', top: 0 },
    circle: {
      ...centred,
      position: 'absolute',
      top: 0,
      right: 0,
      bottom: 0,
      left: 0,
      borderRadius: 9999,
      borderWidth: 2,
      borderColor: theme.MAIN_COLOR,
    },
    filledCircle: { backgroundColor: theme.MAIN_COLOR },
    caption: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.MAIN_COLOR },
    filledCaption: { color: theme.MAIN_TEXT_COLOR },
  };
});
