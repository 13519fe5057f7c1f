/*
 * Rounds the tick field's box by half of its `BOX_SIZE` and adds a round dot, 8 wide with a radius
 * of 4.
 */
import { tickFieldStyles } from '#/app/components/field/tick/tick-styles';
import { ombrixStyleFactory } from '#/core/theme/style-factory';

const DOT_SIZE = 8;

export const radioButtonFieldStyles = ombrixStyleFactory(
  'app/components/field/radio-button/radio-button-styles',
  (_theme, tick) => ({
    box: { ...tick.box, borderRadius: tick.BOX_SIZE / 2 },
    dot: { width: DOT_SIZE, height: DOT_SIZE, borderRadius: DOT_SIZE / 2 },
  }),
  tickFieldStyles,
);
