import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { tickFieldStyles } from '#/ui/fields/tick/tick-styles';

const DOT_SIZE = 8;

export const radioButtonFieldStyles = ombrixStyleFactory(
  (_theme, tick) => ({
    box: { ...tick.box, borderRadius: tick.BOX_SIZE / 2 },
    dot: { width: DOT_SIZE, height: DOT_SIZE, borderRadius: DOT_SIZE / 2 },
  }),
  tickFieldStyles,
);
