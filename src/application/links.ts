import { getErrorMessage } from '#/api/api-error';
import { getLoggableFacts } from '#/component/error-text';
import { isFlowName, isPageName } from '#/component/route-names';
import { platform } from '#/phone/device/platform';
import { http } from '#/phone/network/http';
import { gatherURIParts, type LinkParts } from './link-parts';
import { VisitPrompts } from './visit-prompts';

/** Runs links of the app's own scheme. */
export class Links extends VisitPrompts {
  /** Never fails: a link that can't be followed ends on the default page. */
  protected async followLink(link: string | undefined): Promise<void> {
    const parts = gatherURIParts(link);
    if (!parts.command) return;
    const onlySignsIn = parts.command === 'auth' && !parts.flow && !parts.page;
    const getUserID = () => this.store.selectors.getMasterUserID(this.store.getState());
    const former = { userID: getUserID(), route: this.getState('currentRoute') };
    try {
      await this.loadLaterCode();
      // Ahead of the sign-in, so that the link's token goes to the environment that the link names.
      if (parts.command === 'debug') {
        await this.setEnvironment(parts.environment);
        this.connectRemoteConsole(parts);
      }
      await this.authWithToken(parts.sessionToken, { navigate: onlySignsIn });
      await this.mergeIntentParams(parts.intentParams);
      if (!onlySignsIn) await this.runCommand(parts);
      // A link that opens no page must not leave the former person's on show.
      if (former.userID && former.userID !== getUserID() && former.route === this.getState('currentRoute')) {
        await this.navigateTo({ ...this.getHomeRoute(), toast: this.getToasts().at(-1)?.toastItem });
      }
    } catch (error) {
      console.log('ERROR processing Url', getErrorMessage(error));
      await this.showDefaultRoute();
      if (!this.laterCode) return this.showOnSignInPage({ type: 'error', message: this.getErrorMessage(error) });
    }
    // Last, or the command's page could take the place of the guest's.
    if (parts.quickVisitID) void this.startQuickVisit(parts.quickVisitID);
  }

  /** Anybody can send a link, and the host reads what the app holds: only a developer's build obeys. */
  private connectRemoteConsole({ rcip, rcport }: LinkParts): void {
    const host = platform.isDebugMode() && rcip?.trim();
    if (host) this.laterCode?.loadRemoteConsole()?.connect(host, rcport);
  }

  /** Shows a guest whose visit it is that a provider has opened on the spot. After a failure the page stays. */
  async startQuickVisit(quickVisitID: string): Promise<void> {
    try {
      if (!this.store.selectors.getCurrentUser(this.store.getState())) {
        await http.clearAllCookies();
        this.API.ombrixAPI.setAuthToken(undefined);
      }
      const answer = await this.ombrixAPI('getQuickVisitInitial', { visitID: quickVisitID });
      if (answer.practice_handle) await this.loadPractice(answer.practice_handle);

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
            { kind: 'quick', state: 'pending', preferred_physician_id: providerID, obfuscated_id: quickVisitID },
          ],
        },
      });
      await this.navigateTo({ flow: 'whoAreYou', page: 'WhoAreYouPage', reset: true });
    } catch (error) {
      console.log('The quick visit could not be started', getLoggableFacts(error));
      await this.tellWhyNothingOpened(error);
    }
  }

  /** A page change dismisses toasts, so the one that is to come takes this one along. */
  private async tellWhyNothingOpened(error: unknown): Promise<void> {
    const toast = { type: 'error', message: this.getErrorMessage(error) } as const;
    if (this.navigator) {
      await this.navigationService.getCurrentRoute()?.finalizePromise;
      this.pushToast(toast);
    } else {
      this.defaultRoute = { ...(this.defaultRoute ?? this.getHomeRoute()), toast };
    }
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
        return this.loadPractice(parts.practiceHandle, true);
      default:
        throw new Error('Unknown command');
    }
  }

  private async openPage({ command, practiceHandle, force, ...names }: LinkParts): Promise<unknown> {
    const initialRoute = this.navigationService.getInitialRoute();
    const flow = names.flow || initialRoute.flow;
    const page = names.page || initialRoute.page;
    await this.loadPractice(practiceHandle || this.getCurrentPracticeHandle(), command === 'debug');
    // With a session there is no check to skip, and a link has no say in whether a flow needs the page.
    const isSignedIn = Boolean(this.store.selectors.getMasterUser(this.store.getState()));
    const route = isFlowName(flow) && isPageName(page) && { flow, page, force: force && !isSignedIn };
    if (!route || !this.navigationService.getRouteInfo(route)) throw new Error('Unknown page');
    return this.navigateTo(route);
  }
}
