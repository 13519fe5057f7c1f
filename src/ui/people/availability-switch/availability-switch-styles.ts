import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { switchFieldStyles } from '#/ui/fields/switch/switch-styles';

export const availabilitySwitchStyles = ombrixStyleFactory(
  (theme, { DEFAULT_KNOB_SIZE }) => ({
    headerTrack: {
      width: 154,
      height: DEFAULT_KNOB_SIZE,
      borderRadius: DEFAULT_KNOB_SIZE / 2,
      backgroundColor: theme.ERROR_COLOR,
    },
    headerTrackChecked: { backgroundColor: theme.SUCCESS_COLOR },
    trackCaptionContainer: {
      position: 'absolute',
      top: 0,
      bottom: 0,
      width: 154 - theme.DEFAULT_AVATAR_SIZE_SMALL,
      alignItems: 'center',
      justifyContent: 'center',
      pointerEvents: 'none',
    },
    trackCaption: { ...theme.FONT_LIGHT, fontSize: theme.FONT_SIZE_XXSMALL, color: 'white' },
  }),
  switchFieldStyles,
);
