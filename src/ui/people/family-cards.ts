import { mixinFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { UserRecord } from '#/core/records/user';
import { loadSettled, type Write, write } from '#/store/write';
import { loadAccount } from './own-account';

/** One subject for the whole family, since dependents may pay with the guarantor's card. The pharmacies count to it. */
const SUBJECT = 'payment cards';

/** Loads and changes the payment cards and the pharmacies of the guarantor and the dependents. */
export const FamilyCards = mixinFactory(
  'FamilyCards',
  ({ Parent }) =>
    class FamilyCards extends Parent {
      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          /** While there is one, another card than the stored one may be the one that pays. */
          cardChange: args.selectors.getOpenWrite(args.state, SUBJECT),
        };
      }

      /** After a change without an answer this tells what came of it. */
      async loadFamily(): Promise<readonly UserRecord[]> {
        return (await loadSettled(this, SUBJECT, () => loadAccount(this))) ?? [];
      }

      /** `pick` finds in the family what is done already. */
      changeCards<Result>({
        send,
        pick,
      }: Pick<Write<Result>, 'send'> & { pick(family: readonly UserRecord[]): Result | undefined }): Promise<Result> {
        return write(this, { subject: SUBJECT, send, find: async () => pick(await this.loadFamily()) });
      }
    },
);
