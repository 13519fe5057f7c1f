/*
 * Adds to the select box styles a caption row laid out sideways, whose text shrinks when space
 * runs short.
 */
import { selectBoxFieldStyles } from '#/app/components/field/select-box/select-box-styles';
import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const chartFieldStyles = ombrixStyleFactory(
  'app/components/field/chart/chart-styles',
  () => ({
    captionRow: { flexDirection: 'row', alignItems: 'center' },
    captionText: { flexShrink: 1 },
  }),
  selectBoxFieldStyles,
);
