import { toPracticeHeaders } from '#/api/main/ombrix-api-engine';
import type { ToastRequest } from '#/component/toasts';
import { getPracticeHandleFromBranding } from '#/core/domain/branding';
import type { ID } from '#/core/records/id';
import { platform } from '#/phone/device/platform';
import { PracticeBranding } from './branding';

export const isSameHandle = (one: string, other: string | null | undefined) =>
  one.toLowerCase() === other?.toLowerCase();

/** A network can swallow requests. Each of them then waits for a minute, and no person should. */
export const LONGEST_SILENCE = 8000;

interface PracticeLoad {
  /** Environment and handle. */
  key: string;
  start: number;
  /** Its end, while that is to come. */
  done?: Promise<void>;
}

/** The practice that the app works in: every request names it. */
export class PracticeLoading extends PracticeBranding {
  /** The one that was started last. */
  private currentLoad: PracticeLoad | undefined;
  private loadedPractice: { id: ID; handle: string | undefined } | undefined;
  private previousPracticeHandle: string | undefined;
  /** That of the session which the device holds. */
  protected sessionPractice: string | undefined;

  override onStateUpdated_currentPractice(): void {
    super.onStateUpdated_currentPractice();
    this.previousPracticeHandle = this.getState('currentPractice')?.handle || this.previousPracticeHandle;
  }

  getCurrentPracticeHandle(): string | undefined {
    return (
      this.loadedPractice?.handle || this.sessionPractice || this.getOwnPracticeHandle() || this.previousPracticeHandle
    );
  }

  /** The practice that the app is made for or set to. */
  private getOwnPracticeHandle(): string | undefined {
    return this.props.practiceHandle || getPracticeHandleFromBranding(this.theme.getThemeProperties());
  }

  /**
   * The practice to work in when that one is asked for, or none. Somebody who is signed in stays in practices of their
   * own: in another, the next sign-in would ask them to open their records to it.
   */
  protected choosePractice(asked?: string): string | undefined {
    const { selectors, getState } = this.store;
    const state = getState();
    const user = selectors.getMasterUser(state);
    const current = this.getCurrentPracticeHandle();
    if (!user) return asked || current;
    const own = (user.practice_ids ?? []).flatMap((id) => selectors.getPractice(state, id)?.handle ?? []);
    const findOwn = (wanted: string | undefined) => own.find((name) => isSameHandle(name, wanted));
    return findOwn(asked) ?? findOwn(current) ?? own[0] ?? current;
  }

  /** Else the next sign-in would ask again. */
  async leavePractice(): Promise<void> {
    const own = this.getOwnPracticeHandle();
    if (own && isSameHandle(own, this.loadedPractice?.handle)) return;
    this.loadedPractice = undefined;
    this.sessionPractice = undefined;
    this.previousPracticeHandle = undefined;
    this.currentLoad = undefined;
    this.setPracticeHeaders();
    void this.store.dispatch(this.store.actions.updateSessionCurrentPracticeID(null));
    if (own) await this.loadPractice(own);
  }

  /** Makes the practice the current one, unless it was just asked for. Never fails; toasts are for developers. */
  async loadPractice(handle?: string, showToasts = false): Promise<void> {
    const key = `${this.getEnvironment()}:${handle ?? ''}`;
    const { currentLoad } = this;
    // Whoever needs the practice then asks anew. Whichever answer comes first counts.
    const mayStayUnanswered = currentLoad?.done && Date.now() - currentLoad.start >= LONGEST_SILENCE;
    if (key === currentLoad?.key && !mayStayUnanswered) return currentLoad.done;
    const tell = (type: ToastRequest['type'], text: string) => {
      if (showToasts && platform.isDebugMode()) this.pushToast({ type, message: `${text}${handle ?? ''}` });
    };

    const load: PracticeLoad = { key, start: Date.now() };
    this.currentLoad = load;
    load.done = this.fetchPractice(handle, () => this.currentLoad?.key === key).then(
      () => {
        load.done = undefined;
        tell('success', 'Successfully set practice to: ');
      },
      () => {
        if (this.currentLoad === load) this.currentLoad = undefined;
        tell('error', 'Error attempting to set practice to: ');
      },
    );
    return load.done;
  }

  /** Makes up for a load that failed at the start: a sign-in must name the practice. */
  protected async ensurePractice(): Promise<void> {
    const handle = this.getCurrentPracticeHandle();
    if (handle && !this.loadedPractice) await this.loadPractice(handle);
  }

  /** For after the store was emptied: the next load and its branding run in full. */
  protected forgetPractice(): void {
    this.currentLoad = undefined;
    this.brandedPracticeID = undefined;
  }

  protected setPracticeHeaders(): void {
    const headers = toPracticeHeaders(this.loadedPractice?.id);
    for (const [name, id] of Object.entries(headers)) this.API.ombrixAPI.setDefaultHeader(name, id);
  }

  private async fetchPractice(practiceHandle: string | undefined, isStillWanted: () => boolean): Promise<void> {
    const { practice, ...collections } = await this.ombrixAPI('getPractice', { practiceHandle });
    if (!practice) throw new Error('The answer names no practice');
    if (!isStillWanted()) return;

    this.loadedPractice = { id: practice.id, handle: practice.handle };
    this.setPracticeHeaders();
    void this.store.multiDispatchUpdate({ data: { ...collections, session: { currentPracticeID: practice.id } } });
    await this.onPracticeChange();
  }
}
