import { isRefusal } from '#/api/api-error';
import type { PracticeRecord } from '#/core/records/practice';
import { isSameHandle, PracticeLoading } from './practice-loading';

/**
 * The practice with which somebody new opens their account. They may have followed its link on the phone of somebody who
 * is signed in elsewhere, and who stays there.
 */
export class PracticeToJoin extends PracticeLoading {
  /** Named by a link while somebody was signed in. */
  private offeredPractice: string | undefined;

  protected async followToPractice(asked: string | undefined, showToasts?: boolean): Promise<void> {
    const isSignedIn = this.store.selectors.getMasterUserID(this.store.getState());
    if (asked) this.offeredPractice = isSignedIn ? asked : undefined;
    await this.loadPractice(this.choosePractice(asked), showToasts);
  }

  /** Whoever signs in has an account, and whoever declines wants no other practice. */
  protected forgetOffer(): void {
    this.offeredPractice = undefined;
  }

  override async leavePractice(): Promise<void> {
    this.forgetOffer();
    await super.leavePractice();
  }

  getPracticeToJoin(): PracticeRecord | undefined {
    const { selectors, getState } = this.store;
    const offered = this.offeredPractice;
    if (!offered) return selectors.getCurrentPractice(getState());
    return selectors.getPractices(getState()).find(({ handle }) => isSameHandle(offered, handle));
  }

  async loadPracticeToJoin(): Promise<void> {
    if (this.getPracticeToJoin()) return;
    if (!this.offeredPractice) return this.loadPractice(this.getCurrentPracticeHandle());
    try {
      const { practice, ...data } = await this.ombrixAPI('getPractice', { practiceHandle: this.offeredPractice });
      await this.store.multiDispatchUpdate({ data });
      this.offeredPractice = practice?.handle;
    } catch (error) {
      // There is no such practice.
      if (isRefusal(error)) this.forgetOffer();
    }
  }
}
