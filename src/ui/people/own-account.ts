import type { API } from '#/api/api';
import { mixinFactory } from '#/component/component-factory';
import { FreshRecords } from '#/component/fresh-records';
import type { UserRecord } from '#/core/records/user';
import type { DataStore } from '#/store/data-store';
import { reload } from '#/store/reload';

interface Owner {
  getStore(): DataStore;
  getAPI(): Pick<API, 'ombrixAPI'>;
}

/** Whoever signed in and the dependents, as the server has them now. */
export async function loadAccount(owner: Owner): Promise<readonly UserRecord[] | undefined> {
  return (await reload(owner, async () => (await owner.getAPI().ombrixAPI.getUser({})).data)).users;
}

/** For what shows the account of whoever signed in, or the dependents in it. */
export const OwnAccount = mixinFactory(
  'OwnAccount',
  ({ Parent }) =>
    class OwnAccount extends Parent {
      override loadFreshRecords(): Promise<unknown> {
        return loadAccount(this);
      }
    },
  FreshRecords,
);
