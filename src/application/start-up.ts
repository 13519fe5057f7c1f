import type { NavigatorServices } from '#/component/navigation-services';
import { readSavedSession } from '#/component/saved-session';
import type { StoreUpdate } from '#/component/store-binding';
import { toImpersonalLink } from '#/core/utils/url';
import { device } from '#/phone/device/device';
import { platform } from '#/phone/device/platform';
import type { StoreAction } from '#/store/data-store';
import type { ApplicationProps } from './application-props';
import { DeveloperSession } from './developer-session';

/** Lets the first navigation pass, which dismisses toasts. */
const ENVIRONMENT_WARNING_DELAY = 50;
/** Lets the first page be drawn, and is over long before somebody has typed a password. */
const FIRST_PAGE_TIME = 1000;

/** Applies the properties in their order, and follows the later changes of those that may change. */
export class StartUp extends DeveloperSession {
  private started: Promise<void> | undefined;

  override componentMounting(): void {
    super.componentMounting();
    // A store of its own is fresh.
    if (this.props.store) this.store.resetState();
    this.props.onStart?.(this.getApp());
  }

  override componentMounted(): void {
    super.componentMounted();
    this.started = this.startApp().catch((error: unknown) => {
      console.error('The app could not start', error);
      this.props.onError?.(error);
    });
  }

  override componentUnmounting(): void {
    super.componentUnmounting();
    this.theme.invalidateCache();
    this.props.onShutdown?.(this.getApp());
  }

  override storeWillUpdateState(update: StoreUpdate<this>): void {
    super.storeWillUpdateState(update);
    this.updateAppConfig();
    this.updateNotificationChannels();
  }

  override onPropsUpdated(props: ApplicationProps, former: ApplicationProps, initial: boolean): void {
    super.onPropsUpdated(props, former, initial);
    if (!initial && this.isAppReady()) this.applyChangedProps(props, former).catch(this.reportError);
  }

  /** Runs a link of the app's own scheme. One that arrives during the start waits for it. */
  async handleIntentURI(link: string | undefined): Promise<void> {
    await this.started;
    this.askedAt = Date.now();
    await this.followLink(link);
    if (this.wanted && this.hasUntriedSession()) await this.retrySession();
  }

  async retrySession(): Promise<void> {
    const isSilent = await this.fallsSilentDuring(this.findWayIn());
    if (!isSilent || !this.isPersonWaiting()) return;
    if (this.hasUntriedSession()) {
      this.showOnSignInPage({ type: 'error', message: this.langTerm('error_no_connection') });
    } else if (this.wanted) await this.offerLinkAgain(this.wanted);
  }

  override onNavigatorReady(navigator: NavigatorServices): void {
    super.onNavigatorReady(navigator);
    this.delay(this.prefetchLaterCode, FIRST_PAGE_TIME);
  }

  /** Whoever needs the code asks again, and tells of a failure then. */
  private prefetchLaterCode(): void {
    this.loadLaterCode().catch(() => {});
  }

  private async startApp(): Promise<void> {
    const { data, environment, practiceHandle, defaultRoute, sessionToken, intentURI, hideTestMode } = this.props;
    this.intentURI = intentURI && toImpersonalLink(intentURI);
    // These lead past the sign-in page, so the download need not wait for the practice.
    if (sessionToken || intentURI) this.prefetchLaterCode();
    if (data || defaultRoute || this.props.locale) await this.loadLaterCode();
    this.deviceUniqueID = await device.getUniqueID();
    await this.API.start();
    this.resetEngines();

    if (data) await this.setData(data);
    if (environment) this.configManager.configEnvironment(environment);
    // Before the sign-in, which must name the practice. A session goes on in its own.
    this.sessionPractice = (sessionToken && (await readSavedSession())?.practiceHandle) || practiceHandle;
    this.untriedToken = sessionToken;
    this.defaultRoute = defaultRoute;
    this.wanted = intentURI;
    const isSilent = await this.fallsSilentDuring(this.findWayIn());
    if (isSilent && this.wanted && !this.hasUntriedSession()) await this.offerLinkAgain(this.wanted);
    if (hideTestMode) this.setStatePassive({ testModeHidden: true });
    if (!this.canUpdateState()) return;

    this.initializePusher();
    await this.props.onReady?.(this.getApp());
    this.setState({ appReady: true });
    this.updateAppConfig();
    this.delay(this.warnOfOtherEnvironment, ENVIRONMENT_WARNING_DELAY);
  }

  /**
   * Whatever comes after the first page leads on from there, unless the person has begun something else. What was asked
   * before another try may yet be answered, and counts as well.
   */
  private async findWayIn(): Promise<void> {
    this.askedAt = Date.now();
    // A link may have led the app to another practice meanwhile.
    if (this.sessionPractice) await this.loadPractice(this.sessionPractice);
    if (!this.isPersonWaiting()) return;
    const mayGoOn = await this.authWithToken(this.untriedToken, { isAwaited: this.isPersonWaiting });
    if (mayGoOn) await this.followLink(this.wanted);
  }

  private isPersonWaiting(): boolean {
    return this._lastUserInteraction <= this.askedAt;
  }

  /** Somebody without an account has no other way into their visit. */
  private offerLinkAgain(link: string): Promise<void> {
    const onPress = async () => {
      const isSamePerson = this.signIns.watch();
      const isSilent = await this.fallsSilentDuring(this.handleIntentURI(link));
      // On its way the link may have changed the page, and taken the offer with it. After a sign-out it stays away: the
      // next person would get in by the link's token.
      if (isSilent && isSamePerson()) await this.offerLinkAgain(link);
      return !isSilent;
    };
    const action = { caption: this.langTerm('try_again'), onPress };
    return this.showWithPage({ type: 'error', message: this.langTerm('error_no_connection'), action });
  }

  private async applyChangedProps(props: ApplicationProps, former: ApplicationProps): Promise<void> {
    if (props.environment !== former.environment) await this.setEnvironment(props.environment);
    if (props.practiceHandle !== former.practiceHandle) await this.loadPractice(props.practiceHandle);
    if (props.sessionToken !== former.sessionToken) await this.authWithToken(props.sessionToken);
    if (props.intentURI !== former.intentURI) await this.handleIntentURI(props.intentURI);
  }

  /** Replays recorded actions into an emptied store. */
  private async setData(actions: StoreAction[]): Promise<void> {
    const { store } = this;
    await store.multiDispatch([store.actions.resetData(), ...actions]);
    const user = store.selectors.getCurrentUser(store.getState());
    this.API.ombrixAPI.setAuthToken(user?.secure_authentication_token);
  }

  private warnOfOtherEnvironment(): void {
    const environment = this.getEnvironment();
    if (!platform.isDebugMode() || environment === this.configManager.getDefaultConfigEnvironment()) return;
    this.pushToast({ type: 'warning', message: `Environment changed to "${environment}"` });
  }
}
