import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { selectBoxFieldStyles } from '#/ui/fields/select-box/select-box-styles';

export const dateRangeFieldStyles = ombrixStyleFactory(
  (theme) => ({
    choices: { borderBottomWidth: 1, borderBottomColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR },
    preset: {
      height: 45,
      justifyContent: 'center',
      paddingHorizontal: theme.DEFAULT_PADDING,
      borderBottomWidth: theme.ONE_PIXEL,
      borderBottomColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR,
    },
    presetSelected: { color: theme.MAIN_COLOR },
  }),
  selectBoxFieldStyles,
);
