import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { selectBoxFieldStyles } from '#/ui/fields/select-box/select-box-styles';

export const chartFieldStyles = ombrixStyleFactory(
  () => ({
    captionRow: { flexDirection: 'row', alignItems: 'center' },
    captionText: { flexShrink: 1 },
  }),
  selectBoxFieldStyles,
);
