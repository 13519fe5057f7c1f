import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { fieldStyles } from '#/ui/fields/field/field-styles';

const DEFAULT_KNOB_SIZE = 32;
const SMALL_KNOB_SIZE = 24;

export const switchFieldStyles = ombrixStyleFactory(
  (theme) => ({
    DEFAULT_KNOB_SIZE,
    SMALL_KNOB_SIZE,

    fieldWrapper: { justifyContent: 'center', minHeight: 0 },
    defaultFieldWrapper: { backgroundColor: 'transparent' },
    content: { flexDirection: 'row', alignItems: 'center' },
    contentInForm: { minHeight: theme.DEFAULT_FIELD_HEIGHT, paddingHorizontal: theme.DEFAULT_FIELD_PADDING },

    track: {
      justifyContent: 'center',
      width: 54.4,
      height: DEFAULT_KNOB_SIZE,
      borderRadius: DEFAULT_KNOB_SIZE / 2,
      backgroundColor: theme.SWITCH_BACKGROUND_UNCHECKED_COLOR,
    },
    smallTrack: { width: 42, height: SMALL_KNOB_SIZE },
    availableTrack: { backgroundColor: theme.SWITCH_AVAILABLE_UNCHECKED_COLOR },
    trackChecked: { backgroundColor: theme.MAIN_COLOR },
    availableTrackChecked: { backgroundColor: theme.SWITCH_AVAILABLE_CHECKED_COLOR },
    trackDisabled: { opacity: 0.6 },
    knob: { borderWidth: 0.5, borderColor: theme.SWITCH_KNOB_BORDER_COLOR, backgroundColor: theme.WHITE_COLOR },

    captionContainer: { flexShrink: 1, marginLeft: theme.DEFAULT_PADDING / 2 },
    caption: { fontSize: theme.FONT_SIZE_SMALL },
    captionError: { color: theme.ERROR_COLOR },
    captionDisabled: { opacity: 0.6 },
  }),
  fieldStyles,
);
