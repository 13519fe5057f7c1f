import { getErrorMessage } from '#/api/api-error';
import type { SignInResult } from '#/api/routes/session-routes';
import type { GuestSession, LoginOptions, LoginRequest, LoginResult } from '#/component/application-services';
import { type LoginResponseOptions, loginResponseHandler } from '#/component/login-response-handler';
import type { RouteRequest } from '#/component/navigation-services';
import { clearLocalStorage, readSavedSession } from '#/component/saved-session';
import type { ToastRequest } from '#/component/toasts';
import type { UserRecord } from '#/core/records/user';
import { SessionEndedError } from '#/core/session-ended-error';
import { isTestModeHidden } from '#/core/test-mode';
import { buildPatientChannelConnector } from '#/push/channel-connectors';
import { watchSession } from '#/store/reload';
import { hasNoPagesOnThePhone } from './routing';
import { SignOut } from './sign-out';

const LOCKED = /^login-account-temporarily-locked$|your account has been temporarily locked/i;

/** Opens a session, and finds the page that comes next. */
export class SignIn extends SignOut {
  async login(
    request: LoginRequest,
    { navigate = true, isAwaited = () => true }: LoginOptions = {},
  ): Promise<LoginResult> {
    this.setStatePassive({ testModeHidden: await isTestModeHidden().catch(() => false) });
    const response = await this.openSession(request, isAwaited).catch((error: unknown) => {
      if (!isAwaited()) throw new SessionEndedError();
      if (LOCKED.test(getErrorMessage(error))) return 'locked' as const;
      throw error;
    });
    const nextRoute = await this.prepareNextRoute(request, response);
    if (navigate && nextRoute) await this.navigateTo(nextRoute);
    return { response, nextRoute };
  }

  /** A cookie outlives a sign-out that never reached the server, and must not undo it. */
  async mayUseCookie(): Promise<boolean> {
    if (this.untriedToken) return false;
    return Boolean(this.API.ombrixAPI.getAuthToken()) || Boolean(await readSavedSession());
  }

  async enterNewAccount(answer: SignInResult): Promise<void> {
    await this.takeUpSession(answer);
    // It may have been opened on the phone of another practice's patient.
    await this.loadPractice(this.choosePractice());
    const hasPages = !hasNoPagesOnThePhone(answer.current_user);
    await this.navigateTo({
      ...this.getHomeRoute(),
      reset: true,
      toast: hasPages ? undefined : this.getNoPagesToast(),
    });
  }

  async enterAsGuest({ token, channel, user }: GuestSession): Promise<void> {
    // First, or the device would forget the guest's own token.
    await this.clearDevice();
    const { selectors, getState, actions, dispatch } = this.store;
    const former = getState();
    const provider = selectors.getCurrentVisitProvider(former);
    const practice = selectors.getCurrentPractice(former);
    // Not its id: somebody who was in the call before waits again, and may not ask for the visit until let in.
    const { kind, state, obfuscated_id, preferred_physician_id } = selectors.getCurrentVisit(former) ?? {};

    this.forgetFormerPerson();
    this.API.ombrixAPI.setAuthToken(token);
    void this.store.multiDispatchUpdate({
      data: {
        practices: practice ? [practice] : [],
        users: provider ? [provider, user] : [user],
        visits: [{ kind, state, obfuscated_id, preferred_physician_id }],
        session: {
          masterUserID: user.id,
          currentUserID: user.id,
          currentPracticeID: practice?.id ?? null,
          visit: { providerID: provider?.id ?? null, obfuscatedID: obfuscated_id ?? null },
        },
      },
    });
    if (channel) await dispatch(actions.updateSessionNotificationChannels(buildPatientChannelConnector(channel)));
  }

  private forgetFormerPerson(): void {
    this.defaultRoute = this.props.defaultRoute;
    this.navigationService.resetHistory();
    this.popAllModals();
    this.popToast(...this.getToasts());
    this.clearUserSession();
  }

  private async dropFormerSession(): Promise<void> {
    this.forgetFormerPerson();
    await this.clearDevice();
  }

  protected async clearDevice(): Promise<void> {
    // Or whoever comes next would be offered that session.
    this.untriedToken = undefined;
    await Promise.all([clearLocalStorage(), this.clearDeviceTraces()]);
  }

  private async openSession(request: LoginRequest, isAwaited: () => boolean): Promise<SignInResult> {
    const isSameSession = watchSession(this);
    const answer = request.withCookie ? await this.readCookieSession() : await this.sendCredentials(request);
    // The answer for a link's token may come when somebody else has signed in with their password.
    const isSignedIn = answer.current_user?.id === this.store.selectors.getMasterUserID(this.store.getState());
    const isOvertaken = request.sessionToken && !isSameSession() && !isSignedIn;
    if (isOvertaken || !isAwaited()) throw new SessionEndedError();
    // Nor may it put out somebody whose records are still loading.
    if (request.password) this.signIns.overtake();
    this._lastKeepAliveHeartbeat = Date.now();
    if (answer.meta.belongs_to_practice !== false) {
      await this.takeUpSession(answer, { loadCurrentVisit: true, resetSession: !request.withCookie, isAwaited });
    }
    return answer;
  }

  private async takeUpSession(answer: SignInResult, options?: LoginResponseOptions): Promise<void> {
    await this.makeWayFor(answer.current_user);
    try {
      await loginResponseHandler(this, answer, options);
    } catch (error) {
      this.leaveHalfOpenSession(answer.current_user);
      throw error;
    }
    this.signIns.overtake();
    this.untriedToken = undefined;
    this.forgetOffer();
  }

  /** Drops what app and device hold of somebody else. */
  private async makeWayFor(user: UserRecord | null | undefined): Promise<void> {
    const saved = await this.API.withinSession(readSavedSession());
    const formerUserID = this.store.selectors.getMasterUserID(this.store.getState());
    if (formerUserID && formerUserID !== user?.id) {
      // A link that asked for this very sign-in is waiting there.
      const { redirectBack } = this.store.getState().ui;
      await this.dropFormerSession();
      void this.store.dispatch(this.store.actions.setUIRedirectBack(redirectBack));
    } else if (saved?.masterUserID && saved.masterUserID !== user?.id) {
      await this.clearDevice();
    }
  }

  /** Who reads that the sign-in failed must not leave a session behind for the next start, unless it was there before. */
  private leaveHalfOpenSession(user: UserRecord | null | undefined): void {
    const engine = this.API.ombrixAPI;
    const token = engine.getAuthToken();
    const isOwnToken = token === user?.secure_authentication_token;
    if (!isOwnToken || this.store.selectors.getMasterUserID(this.store.getState())) return;
    if (token === this.untriedToken) engine.suspendAuthToken();
    else engine.setAuthToken();
  }

  protected async sendCredentials({ email, password, consent, sessionToken }: LoginRequest): Promise<SignInResult> {
    await Promise.all([this.loadLaterCode(), this.ensurePractice()]);
    const tags = this.store.getState().ui.intentParams.userTags;
    const credentials = sessionToken ? { secure_authentication_token: sessionToken } : { email, password };
    return this.ombrixAPI('loginUser', { ...credentials, consent, tags });
  }

  private async readCookieSession(): Promise<SignInResult> {
    await this.loadLaterCode();
    return this.ombrixAPI('getUser', {});
  }

  private getNoPagesToast(): ToastRequest {
    return { type: 'error', message: this.langTerm('page_not_supported_on_mobile') };
  }

  protected showOnSignInPage(toast: ToastRequest): void {
    // The first navigation would dismiss a toast that is pushed during the start.
    if (this.navigator) this.pushToast(toast);
    else this.defaultRoute = { ...this.navigationService.getInitialRoute(), toast };
  }

  /** A page change dismisses toasts, so the one that is to come takes this one along. */
  protected async showWithPage(toast: ToastRequest): Promise<void> {
    if (this.navigator) {
      await this.navigationService.getCurrentRoute()?.finalizePromise;
      this.pushToast(toast);
    } else {
      this.defaultRoute = { ...(this.defaultRoute ?? this.getHomeRoute()), toast };
    }
  }

  private async prepareNextRoute(
    { email, password, sessionToken }: LoginRequest,
    response: LoginResult['response'],
  ): Promise<RouteRequest | undefined> {
    const { dispatch, actions, selectors, getState } = this.store;
    if (response === 'locked') {
      await dispatch(actions.setSessionUnlock({ ...getState().data.session.unlock, email: email ?? '' }));
      return { flow: 'auth', page: 'UnlockPromptPage' };
    }
    if (response.meta.belongs_to_practice === false) {
      const credentials = { email, password, secure_authentication_token: sessionToken };
      await dispatch(actions.updateSessionCurrentUserAuthData(credentials));
      return { flow: 'auth', page: 'NotBelongToPracticePage' };
    }
    if (hasNoPagesOnThePhone(response.current_user)) {
      this.showOnSignInPage(this.getNoPagesToast());
      return undefined;
    }
    if (selectors.getCurrentUser(getState())?.current_visit_id) return { flow: 'visit', reset: true };
    return (!this.isAppReady() && this.defaultRoute) || this.getHomeRoute();
  }
}
