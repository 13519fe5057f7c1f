import { mixinFactory } from './component-factory';
import { Events } from './events';

/** For what shows a record that another device may change, without a push event that would tell of it. */
export const FreshRecords = mixinFactory(
  'FreshRecords',
  ({ Parent }) =>
    class FreshRecords extends Parent {
      override componentMounted(): void {
        super.componentMounted();
        // What is known stays in sight meanwhile, and for good without an answer.
        const refresh = () => void this.loadFreshRecords().catch(() => {});
        refresh();
        this.on('cameToFront', refresh, this.getApp());
      }

      /** Loads what the host shows: as it opens, and whenever the app comes to the front. */
      async loadFreshRecords(): Promise<unknown> {
        return undefined;
      }
    },
  Events,
);
