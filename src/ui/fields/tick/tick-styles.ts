import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { fieldStyles } from '#/ui/fields/field/field-styles';

const BOX_SIZE = 16;

export const tickFieldStyles = ombrixStyleFactory((theme) => {
  const { MAIN_COLOR, ALT2_COLOR, ERROR_COLOR } = theme;
  const lineHeight = theme.DEFAULT_FIELD_HEIGHT / 2;
  const margin = theme.DEFAULT_PADDING / 4;
  const clear = { backgroundColor: 'transparent' };
  const fontSize = theme.FONT_SIZE_SMALL;

  return {
    BOX_SIZE,
    fieldWrapper: { flexDirection: 'row', alignSelf: 'stretch', alignItems: 'flex-start', minHeight: lineHeight },
    defaultFieldWrapper: clear,
    defaultFieldWrapperFocussed: clear,
    authFieldWrapper: clear,
    authFieldWrapperFocussed: clear,

    // The space around the box belongs to its touchable, so that a finger can hit it.
    boxContainer: {
      justifyContent: 'center',
      height: lineHeight + 2 * margin,
      paddingLeft: theme.DEFAULT_FIELD_PADDING,
      paddingRight: theme.DEFAULT_PADDING / 3,
    },
    box: {
      alignItems: 'center',
      justifyContent: 'center',
      width: BOX_SIZE,
      height: BOX_SIZE,
      borderWidth: 1,
      borderColor: theme.GREY04_COLOR,
      backgroundColor: theme.WHITE_COLOR,
    },
    authBox: { borderColor: ALT2_COLOR },
    defaultBoxChecked: { borderColor: MAIN_COLOR },
    boxError: { borderColor: ERROR_COLOR, backgroundColor: theme.transparentColor(ERROR_COLOR, 0.1) },
    boxDisabled: { borderColor: theme.GREY03_COLOR, backgroundColor: theme.GREY02_COLOR },
    mark: { color: MAIN_COLOR },
    authMark: { color: ALT2_COLOR },
    markError: { color: ERROR_COLOR },
    markDisabled: { color: theme.GREY04_COLOR },

    captionContainer: {
      flex: 1,
      paddingVertical: margin + Math.max(0, (lineHeight - fontSize * theme.FONT_HEIGHT_RATIO) / 2),
      paddingRight: theme.DEFAULT_FIELD_PADDING,
    },
    caption: { fontSize },
    captionError: { color: ERROR_COLOR },
    captionDisabled: { opacity: 0.6 },
  };
}, fieldStyles);
