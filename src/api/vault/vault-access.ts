import type { DataStore } from '#/store/data-store';
import { getStatus } from '../api-error';
import type { DocumentAddress } from './vault-routes';
import type { ZemloxAPIEngine } from './zemlox-api-engine';

type AccessToken = DocumentAddress['vaultAccessToken'];

/** The token with which one user reads and writes the vault. */
export class VaultAccess {
  /** The latest that the user had, for writes that go out after the sign-out. */
  private token: AccessToken;

  /** @param getStore Gives the store for as long as it is the user's. */
  constructor(
    private readonly engine: ZemloxAPIEngine,
    private readonly getStore: () => DataStore | undefined,
  ) {}

  readToken(): AccessToken {
    const store = this.getStore();
    if (store) this.token = store.selectors.getMasterUser(store.getState())?.vault_access_token;
    return this.token;
  }

  /** Another device may have had the token renewed so long ago that this one's no longer holds. */
  async use<Answer>(send: (token: AccessToken) => Promise<Answer>): Promise<Answer> {
    const token = this.readToken();
    try {
      return await send(token);
    } catch (failure) {
      if (getStatus(failure) !== 401) throw failure;
      if (this.readToken() === token) await this.renewToken();
      if (this.readToken() === token) throw failure;
      return send(this.token);
    }
  }

  private async renewToken(): Promise<void> {
    const store = this.getStore();
    const id = store?.selectors.getMasterUserID(store.getState());
    if (!store || !id) return;
    const { vault_access_token } = await this.engine.getAPI().ombrixAPI.keepAlive({ userID: id });
    if (vault_access_token && this.getStore()) {
      await store.dispatch(store.actions.updateUsers([{ id, vault_access_token }]));
    }
  }
}
