import { mixinFactoryFor } from '#/component/component-factory';
import { createStyleSheet, type Sheet } from '#/framework/theme/style-sheet';

/** A mixin that lays a sheet over that of the class under it, whichever that is. */
export function withStyles(own: Sheet) {
  return mixinFactoryFor<{ styleSheet: Sheet }>()('WithStyles', ({ Parent }) => {
    let merged: Sheet | undefined;
    return class WithStyles extends Parent {
      override construct(): void {
        merged ??= createStyleSheet(() => ({}), { mergeStyles: [this.styleSheet, own] });
        this.styleSheet = merged;
        super.construct();
      }
    };
  });
}
