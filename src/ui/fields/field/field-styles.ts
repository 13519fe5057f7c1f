import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const fieldStyles = ombrixStyleFactory((theme) => {
  const caption = { ...theme.FONT_LIGHT, fontSize: theme.FONT_SIZE_SMALL, color: theme.GREY04_COLOR };
  const input = { color: theme.textColor(theme.WHITE_COLOR, 6) };
  return {
    ICON_SIZE: theme.FONT_SIZE_SMALL,
    CAPTION_MINIMIZED_FONT_SIZE: theme.FONT_SIZE_TINY,
    CAPTION_MAXIMIZED_FONT_SIZE: theme.FONT_SIZE_SMALL,
    PLACEHOLDER_TEXT_COLOR: theme.GREY04_COLOR,
    FIELD_CAPTION: caption,

    fieldWrapper: { flexDirection: 'column', alignSelf: 'stretch', minHeight: theme.DEFAULT_FIELD_HEIGHT },
    defaultFieldWrapper: { backgroundColor: theme.GREY01_COLOR },
    defaultFieldWrapperFocussed: {
      backgroundColor: theme.blendColors(theme.GREY01_COLOR, theme.transparentColor(theme.WHITE_COLOR, 0.5)),
    },
    authFieldWrapper: { backgroundColor: theme.transparentColor(theme.WHITE_COLOR, 0.85) },
    authFieldWrapperFocussed: { backgroundColor: theme.transparentColor(theme.WHITE_COLOR, 0.95) },
    fieldWrapperViewOnly: { backgroundColor: 'transparent' },
    hiddenField: { display: 'none' },

    fieldCaption: caption,
    defaultFieldCaption: { ...theme.FONT_REGULAR },
    authFieldCaption: { ...theme.FONT_REGULAR },
    fieldCaptionDisabled: { opacity: 0.6 },
    defaultFieldInput: input,
    authFieldInput: input,
    fieldInputDisabled: { opacity: 0.6 },
    italicInputText: { ...theme.FONT_ITALIC },
  };
});
