import { mixinFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import { loadSettled, type Write, write } from '#/store/write';
import { loadAccount } from './own-account';

/** One subject for the whole family, since dependents may pay with the guarantor's card. The pharmacies count to it. */
const SUBJECT = 'payment cards';

interface FamilyChange<Result> extends Pick<Write<Result>, 'send'> {
  kind: 'card' | 'pharmacy';
  /** Whose it is. */
  userID: ID | undefined;
  /** Finds in the family what is done already. */
  pick(family: readonly UserRecord[]): Result | undefined;
}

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

      changeCards<Result>({ kind, userID, send, pick }: FamilyChange<Result>): Promise<Result> {
        const name = this.getStore(({ state, selectors }) => selectors.getStoredUser(state, userID)?.full_name);
        return write(this, {
          subject: SUBJECT,
          item: { id: `${kind} of ${userID}`, name },
          send,
          find: async () => pick(await this.loadFamily()),
        });
      }
    },
);
