import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { fieldStyles } from '#/ui/fields/field/field-styles';

export const sliderFieldStyles = ombrixStyleFactory((theme) => {
  const size = Math.round(theme.FONT_SIZE_XSMALL);
  const barPadding = Math.round(2.75 * size);
  const disabled = { backgroundColor: theme.GREY03_COLOR };

  return {
    KNOB_SIZE: size,
    ICON_CONTAINER_SIZE: size,
    BAR_PADDING: barPadding,

    inputArea: {
      flexDirection: 'row',
      alignItems: 'center',
      height: theme.DEFAULT_FIELD_HEIGHT + theme.DEFAULT_PADDING / 2,
    },
    stepButton: { width: barPadding, alignItems: 'center' },
    barArea: { flex: 1, alignSelf: 'stretch', justifyContent: 'center', userSelect: 'none' },
    bar: { height: 2, backgroundColor: theme.GREY03_COLOR },
    filledBar: { height: 2, backgroundColor: theme.MAIN_COLOR },
    filledBarDisabled: disabled,
    knob: {
      position: 'absolute',
      width: size,
      height: size,
      marginLeft: -size / 2,
      borderRadius: size / 2,
      backgroundColor: theme.MAIN_COLOR,
    },
    knobDisabled: disabled,
  };
}, fieldStyles);
