import { getStatus } from '#/api/api-error';
import type { RouteFacts } from '#/api/api-route';
import { findHeader } from '#/api/headers';
import { getLoggableFacts } from '#/api/loggable-facts';
import { TOKEN_HEADER_NAME } from '#/api/main/ombrix-api-engine';
import { isMarkup } from '#/api/response';
import { clearDeviceCache } from '#/api/route-cache';
import type { LogoutOptions } from '#/component/application-services';
import { clearLocalStorage } from '#/component/saved-session';
import { Latest } from '#/core/latest';
import { STORED_KEYS } from '#/core/stored-keys';
import { get } from '#/core/utils/records';
import { files } from '#/phone/files/files';
import { http } from '#/phone/network/http';
import { storage } from '#/phone/storage/storage';
import { KeepAlive } from './keep-alive';

const ERROR_HANDLER_ID = 'ombrixApp';
const UNWRITTEN_CHECK_MS = 1000;

/** Ends a session, with or without a network, and leaves nothing of the person behind. */
export class SignOut extends KeepAlive {
  private runningSignOut: Promise<void> | undefined;
  /** Of the device's session, while the server could not be asked about it. */
  protected untriedToken: string | undefined;
  /** Overtaken by whoever gets in or out. */
  protected readonly signIns = new Latest();

  override componentUnmounting(): void {
    super.componentUnmounting();
    this.API.ombrixAPI.removeGlobalErrorHandler(ERROR_HANDLER_ID);
  }

  /** One at a time: a second call joins the first. */
  logout(options: LogoutOptions = {}): Promise<void> {
    this.runningSignOut ??= this.signOut(options).finally(() => {
      this.runningSignOut = undefined;
      void this.tellOfUnwrittenChanges();
    });
    return this.runningSignOut;
  }

  /** Forgets the signed-in user wherever the running app holds something of them. */
  clearUserSession(): void {
    const { store } = this;
    void store.multiDispatch([
      store.actions.resetData(),
      store.actions.updateUIIntentParams({}),
      store.actions.resetUIRedirectBack(),
    ]);
    store.recordedActions = [];
    this.forgetPractice();
    this.resetEngines();
    this.updateAppConfig();
  }

  /** What the person downloaded, picked or looked up. */
  protected async clearDeviceTraces(): Promise<void> {
    await Promise.allSettled([
      files.clearCache(),
      clearDeviceCache(),
      storage.removeItem(STORED_KEYS.developerSession),
    ]);
  }

  /** Drops the token, the vault's documents and all remembered answers. The practice stays. */
  protected resetEngines(): void {
    this.API.resetState();
    this.API.mapsAPI.resetState();
    this.setPracticeHeaders();
    this.API.ombrixAPI.addGlobalErrorHandler(this.onRequestFailed, ERROR_HANDLER_ID);
  }

  private async signOut({ clearSessionData = true, navigate = true, loadPractice = true }: LogoutOptions) {
    this.defaultRoute = undefined;
    this.untriedToken = undefined;
    this.signIns.overtake();
    this.popAllModals();
    // A loss, too: it may name what the next person is not to read.
    this.popToast(...this.getToasts().filter(({ toastItem }) => toastItem.type !== 'success'));
    if (this.isSideBarOpen()) this.toggleSideBar(false, true);
    const handle = this.choosePractice();
    if (clearSessionData) this.clearUserSession();
    // Nothing waits for the server: it may be out of reach.
    void this.endServerSession();
    await Promise.all([clearLocalStorage(), clearSessionData && this.clearDeviceTraces()]);

    if (loadPractice && handle) void this.loadPractice(handle);
    if (!navigate) return;
    this.navigationService.resetHistory();
    await this.navigateTo(this.navigationService.getInitialRoute());
  }

  /** What the vault could not take lives on in this app alone, and no page is left to say so. */
  private async tellOfUnwrittenChanges(): Promise<void> {
    const { zemloxAPI } = this.API;
    await zemloxAPI.writeUnwrittenChanges();
    if (!zemloxAPI.hasUnwrittenChanges()) return;
    const toast = { type: 'warning', message: this.langTerm('unsaved_changes_at_logout'), isLoss: true } as const;
    this.pushToast(toast);
    const removeWhenWritten = () => {
      if (zemloxAPI.hasUnwrittenChanges()) this.delay(removeWhenWritten, UNWRITTEN_CHECK_MS);
      else this.popToast(toast);
    };
    removeWhenWritten();
  }

  private async endServerSession(): Promise<void> {
    try {
      await this.ombrixAPI('logout');
    } catch (error) {
      console.warn('The sign-out request failed', getLoggableFacts(error));
      // By now the cookie may be that of the next person's session.
      if (!this.API.ombrixAPI.getAuthToken()) await http.clearAllCookies();
    }
  }

  private onRequestFailed(route: RouteFacts, failure: unknown): void {
    // The page of a proxy or of a public network says nothing about the session.
    if (getStatus(failure) !== 401 || isMarkup(get(failure, 'body')) || !route.needsAuthorization) return;
    if (!this.store.selectors.getMasterUserID(this.store.getState())) return;
    // The refusal of a former session's request, or of a foreign address, says nothing about this session.
    if (findHeader(route.headers, TOKEN_HEADER_NAME) !== this.API.ombrixAPI.getAuthToken()) return;
    // Unexplained, the sign-in page could pass for the outcome of whatever was pressed last.
    const toast = { type: 'error', message: this.langTerm('session_expired') } as const;
    const keepTypedValues = this.navigationService.holdTypedValues();
    this.logout().then(() => {
      keepTypedValues();
      this.pushToast(toast);
    }, this.reportError);
  }
}
