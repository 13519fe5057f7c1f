import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { fieldStyles } from '#/ui/fields/field/field-styles';

export const selectBoxFieldStyles = ombrixStyleFactory(
  (theme) => ({
    // The outer field's wrapper has the colour.
    innerField: { backgroundColor: 'transparent' },
    row: {
      alignItems: 'center',
      justifyContent: 'center',
      minHeight: 45,
      paddingVertical: theme.DEFAULT_PADDING / 4,
      paddingHorizontal: theme.DEFAULT_PADDING / 2,
      borderBottomWidth: 1,
      borderColor: theme.GREY02_COLOR,
      backgroundColor: theme.WHITE_COLOR,
    },
    rowSelected: {
      backgroundColor: theme.blendColors(theme.WHITE_COLOR, theme.transparentColor(theme.MAIN_COLOR, 0.15)),
    },
    rowCaption: { fontSize: theme.FONT_SIZE_SMALL, textAlign: 'center', maxWidth: '100%' },
  }),
  fieldStyles,
);
