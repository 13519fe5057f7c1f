import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { fieldStyles } from '#/ui/fields/field/field-styles';

export const yesNoFieldStyles = ombrixStyleFactory((theme) => {
  const spacing = Math.floor(theme.DEFAULT_PADDING / 2);
  const height = Math.floor(theme.DEFAULT_FIELD_HEIGHT * 0.75);
  return {
    BUTTON_SPACING: spacing,
    caption: {
      paddingVertical: Math.floor(theme.DEFAULT_PADDING / 3),
      paddingHorizontal: theme.DEFAULT_FIELD_PADDING,
      fontSize: theme.FONT_SIZE_SMALL,
      textAlign: 'center',
    },
    container: { flexDirection: 'row', justifyContent: 'center', gap: spacing, padding: theme.DEFAULT_PADDING / 2 },
    button: {
      flexShrink: 1,
      minWidth: Math.floor(theme.SCREEN_WIDTH * 0.35),
      // There a form is a column in the middle.
      tablet: { minWidth: theme.DEFAULT_BUTTON_WIDTH },
    },
    buttonInternalContainer: { minHeight: height },
    hiddenButton: { opacity: 0 },
    spinnerContainer: {
      position: 'absolute',
      top: 0,
      right: 0,
      bottom: 0,
      left: 0,
      justifyContent: 'center',
      pointerEvents: 'none',
    },
  };
}, fieldStyles);
