import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { tickFieldStyles } from '#/ui/fields/tick/tick-styles';

export const checkBoxFieldStyles = ombrixStyleFactory(
  (_theme, tick) => ({
    CHECKBOX_ICON_SIZE: 8,
    box: { ...tick.box, borderRadius: 3 },
    // The glyph has a wide margin of its own; unscaled, the tick is hardly seen.
    mark: { ...tick.mark, transform: [{ scale: 1.6 }] },
  }),
  tickFieldStyles,
);
