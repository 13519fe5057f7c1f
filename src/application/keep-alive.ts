import { getLoggableFacts } from '#/api/loggable-facts';
import type { UserRecord } from '#/core/records/user';
import { PracticeToJoin } from './practice-to-join';

const HEARTBEAT_INTERVAL = 300_000;

/** Keeps the server's session open for as long as somebody uses the app. */
export class KeepAlive extends PracticeToJoin {
  _lastUserInteraction = Date.now();
  protected _lastKeepAliveHeartbeat = Date.now();

  /** Unless forced, sends a keep-alive only when somebody was active five minutes or more after the last. */
  async keepAliveHeartbeat(force: boolean, user = this.getState('currentUser')): Promise<void> {
    if (!user || (!force && this._lastUserInteraction - this._lastKeepAliveHeartbeat < HEARTBEAT_INTERVAL)) return;
    this._lastKeepAliveHeartbeat = Date.now();
    await this.keepAlive(user);
  }

  /** Also takes the user's renewed vault token. */
  async keepAlive(user: UserRecord): Promise<void> {
    const engine = this.API.ombrixAPI;
    const sessionToken = engine.getAuthToken();
    if (!sessionToken) return;
    try {
      const { vault_access_token } = await engine.keepAlive({ userID: user.id });
      const isRenewed = vault_access_token && vault_access_token !== user.vault_access_token;
      if (!isRenewed || engine.getAuthToken() !== sessionToken) return;
      await this.store.dispatch(this.store.actions.updateUsers([{ id: user.id, vault_access_token }]));
    } catch (error) {
      console.log('The keep-alive failed', getLoggableFacts(error));
    }
  }
}
