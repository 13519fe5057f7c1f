import type { PushChannelSender } from '#/component/application-services';
import { getStoredToken, readSavedSession } from '#/component/saved-session';
import { isEnvironmentName } from '#/core/config/environments';
import type { ChannelConnector } from '#/core/records/session';
import type { PushClient } from '#/phone/network/push-client';
import type { LaterCode } from './later-code/fetch';
import { TokenSignIn } from './token-sign-in';

/** Owns the push client, and keeps it subscribed to exactly the channels that the store lists. */
export class PushSubscriptions extends TokenSignIn {
  private pusher: PushClient | undefined;
  /** The key and cluster that the client was made with. */
  private pusherSettings: string | undefined;
  private awaitsPushService = false;
  private appliedChannels: ChannelConnector[] | undefined;

  override componentMounted(): void {
    super.componentMounted();
    this.on('cameToFront', () => {
      if (this.pusher) this.laterCode?.pushService.checkConnection(this.pusher);
    });
  }

  override componentUnmounting(): void {
    super.componentUnmounting();
    this.awaitsPushService = false;
    this.pusher?.disconnect();
  }

  override async loadLaterCode(): Promise<LaterCode> {
    const code = await super.loadLaterCode();
    if (this.awaitsPushService) this.initializePusher();
    return code;
  }

  getPusher(): PushClient | undefined {
    return this.pusher;
  }

  getPushChannel(name: string): PushChannelSender | undefined {
    return this.pusher?.channel(name);
  }

  /** Ends the session first: its token is not for another environment's servers. An unknown name is refused. */
  async setEnvironment(name: string | undefined): Promise<void> {
    if (!isEnvironmentName(name) || name === this.getEnvironment()) return;
    const hasSession = this.API.ombrixAPI.getAuthToken() || (await getStoredToken()) || (await readSavedSession());
    if (hasSession) await this.logout({ loadPractice: false });
    this.configManager.configEnvironment(name);
    this.initializePusher();
    // Each environment knows the practice by an id of its own, which a sign-in names.
    await this.loadPractice(this.getCurrentPracticeHandle());
  }

  /** Makes a new client when the configured key or cluster has changed. Without the later code, once that is there. */
  protected initializePusher(): void {
    const service = this.laterCode?.pushService;
    this.awaitsPushService = !service;
    const { key, cluster } = this.getConfig().services?.pusher ?? {};
    const settings = `${key}:${cluster}`;
    if (!service || settings === this.pusherSettings) return;
    this.pusherSettings = settings;
    this.pusher?.disconnect();
    this.pusher = key
      ? service.initializePusherService({ app: this, pusherKey: key, cluster }, this.onPushConnected)
      : undefined;
  }

  protected updateNotificationChannels(): void {
    const { pusher, store } = this;
    const channels = store.selectors.getNotificationChannels(store.getState());
    if (!pusher || !this.laterCode || channels === this.appliedChannels) return;
    this.appliedChannels = channels;
    const { GENERAL_CHANNEL, getChannelSubscriptions, subscribeToChannel, unsubscribeFromChannel } =
      this.laterCode.pushService;

    // Also while the connection is down, or it would bring a signed-out person's channels back.
    for (const channelName of getChannelSubscriptions({ pusher })) {
      const isWanted = channelName === GENERAL_CHANNEL || channels.some(({ channel }) => channel === channelName);
      if (!isWanted) unsubscribeFromChannel({ channelName, pusher });
    }
    if (pusher.connection.state !== 'connected') return;
    for (const { channel, channelType } of channels) {
      subscribeToChannel({ channelName: channel, channelType, pusher, app: this });
    }
  }

  private onPushConnected(): void {
    this.appliedChannels = undefined;
    this.updateNotificationChannels();
  }
}
