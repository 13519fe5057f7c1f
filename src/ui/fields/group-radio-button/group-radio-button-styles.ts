import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { fieldStyles } from '#/ui/fields/field/field-styles';

export const groupRadioButtonFieldStyles = ombrixStyleFactory((theme) => {
  const gap = Math.floor(theme.DEFAULT_PADDING / 3);
  return {
    fieldWrapper: { alignSelf: 'stretch', minHeight: 0, paddingVertical: gap },
    caption: { paddingHorizontal: theme.DEFAULT_FIELD_PADDING, marginBottom: gap, fontSize: theme.FONT_SIZE_SMALL },
  };
}, fieldStyles);
