import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { FILL } from '#/framework/theme/style';

const CENTRED = { alignItems: 'center', justifyContent: 'center' } as const;
export const ABOVE_VIDEO = 200;

export const videoViewBaseStyles = ombrixStyleFactory((theme) => ({
  FULL_ICON_SIZE: theme.APP_WIDTH,
  MINIMIZED_ICON_SIZE: 120,
  PREVIEW_ICON_SIZE: 0.8 * theme.ICON_SIZE_XLARGE,
  PIN_SIZE: theme.ICON_SIZE_SMALL,
  PIN_RADIUS: 20,
  PIN_COLOR: theme.transparentColor(theme.WHITE_COLOR, 0.5),
  PINNED_COLOR: theme.MAIN_COLOR,

  audioContainer: { flex: 1, overflow: 'hidden', pointerEvents: 'box-none' },
  video: { ...FILL, pointerEvents: 'none' },
  talkingBorder: { ...FILL, borderWidth: 3, borderColor: theme.RED_COLOR, pointerEvents: 'none' },

  backdrop: {
    ...FILL,
    ...CENTRED,
    backgroundColor: theme.inverseContrastColor(theme.MAIN_COLOR),
    pointerEvents: 'none',
  },
  noVideo: { justifyContent: 'flex-end' },
  noVideoIcon: { color: theme.WHITE_COLOR, opacity: 0.25 },
  phoneIcon: { color: theme.GREY04_COLOR, fontSize: theme.ICON_SIZE_LARGE },
  phoneNumber: { color: theme.GREY04_COLOR, marginTop: 10 },

  muteBadge: {
    ...CENTRED,
    position: 'absolute',
    right: 8,
    bottom: 8,
    width: 28,
    height: 28,
    borderRadius: 14,
    backgroundColor: theme.ERROR_COLOR,
  },
  muteIcon: { color: theme.WHITE_COLOR, fontSize: theme.ICON_SIZE_XSMALL },

  pinOverlay: { ...FILL, ...CENTRED, zIndex: ABOVE_VIDEO, pointerEvents: 'box-none' },
  pinFrame: { backgroundColor: 'rgba(0, 0, 0, 0.4)' },

  meter: { position: 'absolute', top: 0, right: 0, bottom: 0, width: 5, zIndex: ABOVE_VIDEO },
  quietMeter: { backgroundColor: 'transparent' },
}));
