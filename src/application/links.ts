import { isRefusal } from '#/api/api-error';
import { getLoggableFacts } from '#/api/loggable-facts';
import { isFlowName, isPageName } from '#/component/route-names';
import { isAttendeeUser } from '#/core/domain/roles';
import type { ID } from '#/core/records/id';
import { platform } from '#/phone/device/platform';
import { http } from '#/phone/network/http';
import { gatherURIParts, type LinkParts } from './link-parts';
import { LONGEST_SILENCE } from './practice-loading';
import { hasNoPagesOnThePhone } from './routing';
import { SharedRequests } from './shared-requests';

/** A sign-in by link takes up to four requests in a row, and a slow server may answer each just before it counts as silent. */
const LONGEST_LOADING = 4 * LONGEST_SILENCE;

/** Runs links of the app's own scheme. */
export class Links extends SharedRequests {
  /** When the person last asked to be let in, or for a link. */
  protected askedAt = 0;
  /** The link, or the quick visit, that they have asked for last and not got yet. Of its tries the first answered counts. */
  protected wanted: string | undefined;

  /**
   * Never fails: a link that can't be followed ends on the default page. While the device's session could not be taken up
   * yet, it is only remembered.
   */
  protected async followLink(link: string | undefined): Promise<void> {
    const parts = gatherURIParts(link);
    if (!parts.command) return;
    const isWanted = this.want(link);
    // A developer's link may be about the very server that can't be reached.
    if (this.hasUntriedSession() && parts.command !== 'debug') return;
    const onlySignsIn = parts.command === 'auth' && !parts.flow && !parts.page;
    const getUserID = () => this.store.selectors.getMasterUserID(this.store.getState());
    const former = { userID: getUserID(), route: this.getState('currentRoute') };
    // Whom it has signed in it leads on in any case: the page on show may be the former person's.
    const leadsOn = () => Boolean(parts.sessionToken) || isWanted();
    try {
      await this.loadLaterCode();
      // Ahead of the sign-in, so that the link's token goes to the environment that the link names.
      if (parts.command === 'debug') {
        // It ends the session: for that, the page that opens has a button.
        if (!former.userID || platform.isDebugMode()) await this.setEnvironment(parts.environment);
        this.connectRemoteConsole(parts);
      }
      if (!(await this.authWithToken(parts.sessionToken, { navigate: onlySignsIn, isAwaited: isWanted }))) return;
      // Ahead of a new password, too: the sign-in with it will then not ask the person to join another practice.
      if (!onlySignsIn) await this.followToPractice(parts.practiceHandle, ['debug', 'test'].includes(parts.command));
      if (!leadsOn()) return;
      await this.mergeIntentParams(parts.intentParams);
      if (!onlySignsIn) await this.runCommand(parts);
      // A link that opens no page must not leave the former person's on show.
      if (former.userID && former.userID !== getUserID() && former.route === this.getState('currentRoute')) {
        await this.navigateTo({ ...this.getHomeRoute(), toast: this.getToasts().at(-1)?.toastItem });
      }
      if (parts.sessionToken && former.userID !== getUserID()) await this.tellWhoIsSignedIn();
      if (isWanted() && !parts.quickVisitID) this.wanted = undefined;
    } catch (error) {
      console.log('ERROR processing Url', getLoggableFacts(error));
      if (!leadsOn()) return;
      await this.showOwnPage();
      if (!this.laterCode) return this.showOnSignInPage({ type: 'error', message: this.getErrorMessage(error) });
    }
    // Last, or the command's page could take the place of the guest's.
    if (parts.quickVisitID) await this.openQuickVisit(parts.quickVisitID, isWanted);
  }

  /** Call as a try begins. The function tells whether its outcome, be it a failure, may still change the page. */
  private want(wanted: string | undefined): () => boolean {
    this.wanted = wanted;
    // Whoever touches the page that they find while a link loads still waits. Later they have begun something else.
    return () => this.wanted === wanted && this._lastUserInteraction <= this.askedAt + LONGEST_LOADING;
  }

  /** The link may have been another person's. */
  private async tellWhoIsSignedIn(): Promise<void> {
    const user = this.store.selectors.getMasterUser(this.store.getState());
    if (!user || hasNoPagesOnThePhone(user)) return;
    const message = this.langTerm('signed_in_as', { name: user.full_name || user.email });
    await this.showWithPage({ type: 'success', message });
  }

  /** For a link that leads to no page: the person's home, but nobody is taken out of a call or away from its door. */
  private async showOwnPage(): Promise<void> {
    const isGuest = isAttendeeUser(this.store.selectors.getMasterUser(this.store.getState()));
    if (!this.navigator || !(isGuest || this.isInCall())) await this.showDefaultRoute();
  }

  /** Anybody can send a link, and the host reads what the app holds: only a developer's build obeys. */
  private connectRemoteConsole({ rcip, rcport }: LinkParts): void {
    const host = platform.isDebugMode() && rcip?.trim();
    if (host) this.laterCode?.loadRemoteConsole()?.connect(host, rcport);
  }

  async startQuickVisit(quickVisitID: string): Promise<void> {
    this.askedAt = Date.now();
    await this.openQuickVisit(quickVisitID, this.want(quickVisitID));
  }

  /**
   * Shows a guest whose visit it is that a provider has opened on the spot. After a failure the page stays, unless only
   * the link can lead them on.
   */
  private async openQuickVisit(quickVisitID: string, isWanted: () => boolean): Promise<void> {
    try {
      if (!this.store.selectors.getCurrentUser(this.store.getState())) {
        await http.clearAllCookies();
        // The device may hold a session that could not be taken up yet.
        this.API.ombrixAPI.suspendAuthToken();
      }
      const answer = await this.ombrixAPI('getQuickVisitInitial', { visitID: quickVisitID });
      if (!isWanted()) return;
      const practice_id = await this.loadHost(answer.practice_handle);
      if (!isWanted()) return;
      this.wanted = undefined;

      // The id of a visit that the session still holds would win over the quick visit's.
      const { dispatch, actions, selectors, getState } = this.store;
      if (selectors.getCurrentVisitObfuscatedID(getState()) !== quickVisitID)
        void dispatch(actions.resetSessionVisit());

      const providerID = `${quickVisitID}+provider`;
      await this.store.multiDispatchUpdate({
        data: {
          session: { visit: { providerID, obfuscatedID: quickVisitID } },
          users: [
            { id: providerID, full_name_with_prefix: answer.physician_name, thumb_url: answer.physician_avatar_url },
          ],
          visits: [
            {
              kind: 'quick',
              state: 'pending',
              preferred_physician_id: providerID,
              obfuscated_id: quickVisitID,
              practice_id,
            },
          ],
        },
      });
      await this.navigateTo({ flow: 'whoAreYou', page: 'WhoAreYouPage', reset: true });
    } catch (error) {
      console.log('The quick visit could not be started', getLoggableFacts(error));
      if (!isWanted()) return;
      const toast = { type: 'error', message: this.getErrorMessage(error) } as const;
      const hasSession = this.hasUntriedSession() || this.store.selectors.getMasterUser(this.store.getState());
      const retry = { flow: 'attendee', page: 'AttendeeErrorPage', props: { quickVisitID }, reset: true } as const;
      await (hasSession || isRefusal(error) ? this.showWithPage(toast) : this.navigateTo({ ...retry, toast }));
    }
  }

  /** The practice whose terms a quick visit's guest accepts. Whoever is signed in stays in their own until then. */
  private async loadHost(practiceHandle: string | null | undefined): Promise<ID | null | undefined> {
    const { store } = this;
    if (practiceHandle && this.choosePractice(practiceHandle) !== practiceHandle) {
      const { practice, ...data } = await this.ombrixAPI('getPractice', { practiceHandle });
      await store.multiDispatchUpdate({ data });
      return practice?.id;
    }
    if (practiceHandle) await this.loadPractice(practiceHandle);
    return store.selectors.getCurrentPracticeID(store.getState());
  }

  private async runCommand(parts: LinkParts): Promise<unknown> {
    const { store, navigationService } = this;
    const { flow, page } = parts;
    switch (parts.command) {
      case 'reset_password':
        await store.multiDispatchUpdate({
          data: { session: { resetPasswordToken: parts.resetPasswordToken ?? null } },
        });
        return this.navigateTo({ flow: 'setNewPassword', page: 'SetNewPasswordPage' });
      case 'debug':
        await store.dispatch(store.actions.updateUIDebugEnabled(true));
        return this.openPage({ ...parts, flow: flow || 'debug', page: page || 'DebugPage' });
      case 'navigate':
        if (page || !isFlowName(flow)) return this.openPage(parts);
        return this.openPage({ ...parts, page: navigationService.getFirstRouteOfFlow(flow)?.page });
      case 'launch':
      case 'auth':
        return this.openPage(parts);
      case 'test':
        return undefined;
      default:
        throw new Error('Unknown command');
    }
  }

  private async openPage({ force, ...names }: LinkParts): Promise<unknown> {
    const initialRoute = this.navigationService.getInitialRoute();
    const flow = names.flow || initialRoute.flow;
    const page = names.page || initialRoute.page;
    const isSignedIn = Boolean(this.store.selectors.getMasterUser(this.store.getState()));
    // With a session there is no check to skip, and a link has no say in whether a flow needs the page.
    const route = isFlowName(flow) && isPageName(page) && { flow, page, force: force && !isSignedIn };
    const entry = route && this.navigationService.getRouteInfo(route);
    if (!entry) throw new Error('Unknown page');
    // A route without a page of its own is another name for the sign-in page.
    const asksToSignIn = !entry.createPage || (flow === initialRoute.flow && page === initialRoute.page);
    return isSignedIn && asksToSignIn ? this.showOwnPage() : this.navigateTo(route);
  }
}
