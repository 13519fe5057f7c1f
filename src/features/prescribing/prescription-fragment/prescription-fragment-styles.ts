import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const prescriptionFragmentStyles = ombrixStyleFactory((theme) => ({
  separator: { height: 1, backgroundColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR },
}));
