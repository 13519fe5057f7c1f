import { Platform } from 'react-native';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { fieldStyles } from '#/ui/fields/field/field-styles';

/** A phone's multi-line input grows with its text by itself. */
const GROWS_WITH_TEXT: object = Platform.OS === 'web' ? { fieldSizing: 'content' } : {};
/** A browser would otherwise cut a long value in the middle of a letter. */
const ENDS_IN_ELLIPSIS: object = Platform.OS === 'web' ? { textOverflow: 'ellipsis' } : {};
const SMALL_CAPTION_TOP = 4;

export const textFieldStyles = ombrixStyleFactory((theme, field) => {
  const height = theme.DEFAULT_FIELD_HEIGHT;
  const side = theme.DEFAULT_FIELD_PADDING;
  const inputTop = height / 4 + 4;
  const inputBottom = theme.DEFAULT_PADDING / 4;
  const iconSize = height / 2 + theme.DEFAULT_PADDING / 8;
  const captionTop = height / 2 - (field.CAPTION_MAXIMIZED_FONT_SIZE * theme.FONT_HEIGHT_RATIO) / 2;
  const iconMargin = side / 2;

  return {
    MATRIX_CAPTION_TOP_OFFSET: captionTop - SMALL_CAPTION_TOP,
    ICON_CONTAINER_SIZE: iconSize,

    fieldInputContainer: { flexDirection: 'row', borderBottomWidth: 1, borderColor: theme.GREY02_COLOR },
    fieldInputContainerFocussed: { borderColor: theme.MAIN_COLOR },
    fieldInputContainerError: { borderColor: theme.ERROR_COLOR },
    fieldInputContainerViewOnly: { borderColor: 'transparent' },

    // The insets lie inside the input, so that a touch anywhere in the field reaches it.
    fieldInput: {
      ...theme.FONT_REGULAR,
      ...ENDS_IN_ELLIPSIS,
      flex: 1,
      minWidth: 0,
      minHeight: height - 1,
      paddingTop: inputTop,
      paddingBottom: inputBottom,
      paddingLeft: side,
      paddingRight: 0,
      fontSize: field.CAPTION_MAXIMIZED_FONT_SIZE,
      outlineStyle: 'solid',
      outlineWidth: 0,
    },
    // Here the top inset lies outside, or the text would scroll through the caption.
    multilineInput: {
      ...GROWS_WITH_TEXT,
      marginTop: inputTop + 4,
      paddingTop: 0,
      paddingBottom: theme.DEFAULT_PADDING / 3,
      minHeight: height - inputTop - 5,
      textAlignVertical: 'top',
    },
    scrollingInput: { maxHeight: 4 * height },
    inputWithoutCaption: { paddingTop: inputBottom },
    multilineInputWithoutCaption: { marginTop: captionTop, paddingTop: 0 },
    untouchable: { pointerEvents: 'none' },

    fieldCaptionPosition: { position: 'absolute', top: captionTop, left: side, right: side, pointerEvents: 'none' },
    fieldCaptionWithIcon: { right: iconMargin + iconSize },
    fieldCaptionFocussed: { color: theme.MAIN_COLOR },
    fieldCaptionError: { color: theme.ERROR_COLOR },

    iconContainer: {
      alignItems: 'center',
      justifyContent: 'center',
      minWidth: iconSize + iconMargin,
      paddingRight: iconMargin,
    },
    multilineIconContainer: { alignSelf: 'flex-end', height: height - 1 },
    icon: { fontSize: field.ICON_SIZE, color: field.PLACEHOLDER_TEXT_COLOR },
    errorIcon: { color: theme.ERROR_COLOR },
    clearIcon: { color: field.PLACEHOLDER_TEXT_COLOR },

    descriptionText: {
      paddingHorizontal: side,
      paddingVertical: inputBottom,
      fontSize: theme.FONT_SIZE_TINY,
      color: field.PLACEHOLDER_TEXT_COLOR,
    },
  };
}, fieldStyles);
