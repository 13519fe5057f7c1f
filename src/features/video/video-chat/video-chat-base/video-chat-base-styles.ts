import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { ABOVE_VIDEO } from '#/features/video/views/video-view-base-styles';
import { FILL } from '#/framework/theme/style';

const SHADE = 'rgba(0, 0, 0, 0.666)';
const OTHERS = 1;
const SELF_VIEW = 100;
const SIP_OVERLAY = 150;

export const videoChatBaseStyles = ombrixStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  const overlay = { position: 'absolute', zIndex: ABOVE_VIDEO } as const;

  return {
    BUTTON_SIZE: 60,
    BUTTON_ICON_SIZE: 24,
    SIDE_BUTTON_ICON_SIZE: 32,
    ATTENDEES_ICON_SIZE: 22,
    BUTTON_COLOR_ON: 'rgba(237, 49, 63, 0.666)',
    BUTTON_COLOR_OFF: SHADE,
    END_CALL_COLOR: '#ff7a7a',
    WAITING_LINES: theme.HAS_LARGE_LETTERS ? 8 : 4,

    videoComponent: { flex: 1, overflow: 'hidden', backgroundColor: theme.VIDEO_CHAT_BACKGROUND_COLOR },
    spinner: { flex: 1, alignItems: 'center', justifyContent: 'center' },
    subscriber: { ...FILL, zIndex: OTHERS },
    publisherMaximized: { ...FILL, zIndex: SELF_VIEW },
    publisherMinimized: {
      position: 'absolute',
      zIndex: SELF_VIEW,
      left: padding,
      top: 2.7 * padding + theme.DEFAULT_TOP_PADDING,
      width: 120,
      height: 150,
      borderWidth: 1,
      borderColor: theme.VIDEO_CHAT_FRAME_COLOR,
    },
    outOfSight: { transform: [{ translateX: theme.SCREEN_WIDTH }] },

    controlsContainer: {
      ...overlay,
      left: 0,
      right: 0,
      bottom: padding,
      flexDirection: 'row',
      flexWrap: 'wrap',
      justifyContent: 'center',
      gap: padding / 2,
    },
    controlsContainerPending: { bottom: 4 * padding },
    sideControlsContainer: { ...overlay, top: padding, right: padding },
    controlButton: { padding: 0 },

    sipOverlay: {
      ...FILL,
      zIndex: SIP_OVERLAY,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: SHADE,
    },
    reportContainer: {
      ...overlay,
      top: 1.5 * padding + 66,
      left: padding / 2,
      right: padding / 2,
      gap: padding / 4,
    },
    report: {
      padding: padding / 2,
      borderRadius: theme.DEFAULT_BORDER_RADIUS,
      backgroundColor: theme.transparentColor(theme.ISSUE_COLOR, 0.85),
    },
    reportText: { color: theme.ISSUE_TEXT_COLOR, textAlign: 'center' },

    waitingBar: {
      ...overlay,
      left: 0,
      right: 0,
      bottom: 0,
      minHeight: 80,
      flexDirection: 'row',
      alignItems: 'center',
      gap: padding / 2,
      paddingHorizontal: padding / 2,
      backgroundColor: SHADE,
      largeLetters: { flexWrap: 'wrap', paddingVertical: padding / 2 },
    },
    waitingText: {
      flex: 1,
      minWidth: 0,
      color: theme.WHITE_COLOR,
      fontSize: theme.FONT_SIZE_XSMALL,
      largeLetters: { minWidth: theme.MIN_TEXT_WIDTH },
    },
    waitingButtons: { maxWidth: 120, largeLetters: { marginLeft: 'auto' } },
    waitingButtonCaption: { fontSize: theme.FONT_SIZE_XSMALL },

    logoContainer: { ...overlay, top: 1.2 * padding, left: padding },
    logo: { width: 88, height: 29 },
  };
});
