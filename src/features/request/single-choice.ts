import { mixinFactory } from '#/component/component-factory';

/** For a page with several controls that each lead on: the first press counts. */
export const SingleChoice = mixinFactory(
  'SingleChoice',
  ({ Parent }) =>
    class SingleChoice extends Parent {
      /** Does the work, its navigation included, unless that of an earlier choice is still running. */
      async chooseOnce(work: () => Promise<unknown>): Promise<void> {
        if (this.isWaiting('transition')) return;
        this.setAwaiting('transition');
        try {
          await work();
        } finally {
          this.unsetAwating('transition');
        }
      }
    },
);
