import { isRefusal } from '#/api/api-error';
import { getLoggableFacts } from '#/api/loggable-facts';
import type { LoginOptions } from '#/component/application-services';
import { getStoredToken } from '#/component/saved-session';
import { isAttendeeUser } from '#/core/domain/roles';
import type { UserRecord } from '#/core/records/user';
import { SessionEndedError } from '#/core/session-ended-error';
import { showTestModeAgain } from '#/core/test-mode';
import { SPENT_DELAY } from '#/framework/component/delays';
import { LONGEST_SILENCE } from './practice-loading';
import { SignIn } from './sign-in';

/** Takes up open sessions: the one that the device holds from before, or that of a link. */
export class TokenSignIn extends SignIn {
  /**
   * Signs in with a session token, unless it is the current one. Until the server has taken it, everything stays: whoever
   * is signed in, and the session that the device holds for the next start. Answers whether to go on with what the token
   * came for: somebody whose token has run out does so by signing in.
   */
  async authWithToken(
    sessionToken: string | undefined,
    { navigate, isAwaited = () => true }: LoginOptions = {},
  ): Promise<boolean> {
    // While the device's session is untried, a user in the store is one whose records have not all been loaded.
    const user = this.hasUntriedSession() ? undefined : this.store.selectors.getMasterUser(this.store.getState());
    // Without a user, the sign-in that has set the token is still on its way, and may stay without an answer.
    if (!sessionToken || (user && sessionToken === this.API.ombrixAPI.getAuthToken())) return true;
    this.setAwaiting('data');
    const isFirst = this.signIns.watch();
    try {
      // Halfway through a change of person there is no way back.
      if (user) return await this.changeSession(sessionToken, user, { navigate });
      return await this.openSessionOf(sessionToken, { navigate, isAwaited: () => isFirst() && isAwaited() });
    } catch (error) {
      // Overtaken by a sign-out or by another sign-in, whose session must stay.
      if (error instanceof SessionEndedError) return false;
      throw error;
    } finally {
      this.unsetAwating('data');
    }
  }

  hasUntriedSession(): boolean {
    return Boolean(this.untriedToken);
  }

  async awaitAnswer(work: Promise<unknown>): Promise<void> {
    const isSilent = await this.fallsSilentDuring(work);
    if (isSilent) await this.showWithPage({ type: 'error', message: this.langTerm('error_no_connection') });
  }

  /** Gives true once the server has answered nothing for so long that it may never do so. The work goes on. */
  protected async fallsSilentDuring(work: Promise<unknown>): Promise<boolean> {
    const start = Date.now();
    let timer = SPENT_DELAY;
    const silence = new Promise<true>((resolve) => {
      const check = () => {
        const rest = Math.max(start, this.API.ombrixAPI.lastAnswerTime) + LONGEST_SILENCE - Date.now();
        if (rest > 0) timer = this.delay(check, rest);
        else resolve(true);
      };
      check();
    });
    const isSilent = await Promise.race([work.then(() => false), silence]);
    timer.cancel();
    return isSilent;
  }

  /** A link's token may be anybody's: its holder takes the place of whoever is signed in. */
  private async changeSession(sessionToken: string, user: UserRecord, options?: LoginOptions): Promise<boolean> {
    const holder = await this.findHolder(sessionToken, user);
    if (!holder) return false;
    if (holder.id !== user.id) return this.openSessionOf(sessionToken, options);
    this.API.ombrixAPI.setAuthToken(holder.secure_authentication_token);
    return true;
  }

  /** Whose token it is. Of a failure, the person who is signed in reads that they still are. */
  private async findHolder(sessionToken: string, { full_name, email }: UserRecord): Promise<UserRecord | undefined> {
    let message = this.langTerm('sign_in_link_refused', { name: full_name || email });
    try {
      const { current_user } = await this.sendCredentials({ sessionToken });
      if (current_user) return current_user;
    } catch (error) {
      if (error instanceof SessionEndedError) throw error;
      if (!isRefusal(error)) message = this.getErrorMessage(error);
    }
    await this.showWithPage({ type: 'error', message });
    return undefined;
  }

  private async openSessionOf(sessionToken: string, options?: LoginOptions): Promise<boolean> {
    const isOnDevice = sessionToken === (await getStoredToken());
    // At the start, an earlier token may have failed, which leads to the sign-in page.
    this.defaultRoute = this.props.defaultRoute;
    try {
      await showTestModeAgain();
      await this.login({ sessionToken }, options);
      // Whoever must first join the practice is asked so now, and not again at each start.
      if (isOnDevice && !this.API.ombrixAPI.getAuthToken()) await this.forgetDeviceSession();
      if (this.isGuestWithoutCall()) await this.logout();
      return true;
    } catch (error) {
      if (error instanceof SessionEndedError) throw error;
      console.log('ERROR auth with token', getLoggableFacts(error));
      if (isRefusal(error)) {
        // The sign-in page has said that this session is still open.
        const isUnexpected = isOnDevice && this.isAppReady();
        if (isOnDevice) await this.forgetDeviceSession();
        if (sessionToken === this.untriedToken) this.untriedToken = undefined;
        await this.showDefaultRoute();
        if (isUnexpected) this.showOnSignInPage({ type: 'error', message: this.langTerm('session_expired') });
        return true;
      }
      await this.showDefaultRoute();
      this.showOnSignInPage({ type: 'error', message: this.getErrorMessage(error) });
      return false;
    }
  }

  private async forgetDeviceSession(): Promise<void> {
    this.API.ombrixAPI.setAuthToken();
    await this.clearDevice();
  }

  /** Without an account there is nothing else to come back to. The invitation's link lets the guest in again. */
  private isGuestWithoutCall(): boolean {
    const user = this.store.selectors.getMasterUser(this.store.getState());
    return isAttendeeUser(user) && !user?.current_visit_id;
  }
}
