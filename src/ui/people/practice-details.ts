import { mixinFactory } from '#/component/component-factory';
import type { FormValues } from '#/component/forms';
import { FreshRecords } from '#/component/fresh-records';
import type { ResolveArgs } from '#/component/store-binding';
import { isRecord } from '#/core/utils/records';
import { reload } from '#/store/reload';

/** For a form with the current practice's details, which its owner keeps. */
export const PracticeDetails = mixinFactory(
  'PracticeDetails',
  ({ Parent }) =>
    class PracticeDetails extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const practice = selectors.getCurrentPractice(state);
        return { ...super.resolveState(args), practice, address: selectors.getModelAddress(state, practice) };
      }

      override async loadFreshRecords(): Promise<void> {
        const practiceHandle = this.getState('practice')?.handle;
        await reload(this, async () => {
          const { practices, addresses } = await this.ombrixAPI('getPractice', { practiceHandle });
          return { practices, addresses };
        });
      }

      /** `changes` by the practice's fields, with `address` as the address field gives it. */
      async updatePracticeAction(changes: FormValues): Promise<void> {
        const { practice, address: stored } = this.getState();
        // The route saves an address by its id, which the field drops when it is cleared.
        // A first address has none: it goes inside the practice, and comes back so.
        const address = isRecord(changes.address) ? { ...changes.address, id: stored?.id } : undefined;
        const saved = await this.ombrixAPI('updatePractice', { practiceID: practice?.id, practice: changes, address });
        await this.getStore().multiDispatchUpdate({
          data: { practices: [saved.practice], addresses: [saved.address?.address] },
        });
      }
    },
  FreshRecords,
);
