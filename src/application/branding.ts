import type { ResolveArgs } from '#/component/store-binding';
import type { ID } from '#/core/records/id';
import type { Branding } from '#/core/theme/theme-properties';
import { createResolvable, type Resolvable } from '#/core/utils/promises';
import { getPracticeTheme } from './practice-theme';
import { Routing } from './routing';

/** Gathers a burst of changes into one rebuild. */
const REBUILD_DELAY = 30;

/** Keeps the theme in step with the current practice and the screen. */
export class PracticeBranding extends Routing {
  /** The practice whose branding was applied last. */
  protected brandedPracticeID: ID | undefined;
  private practiceTheme: Branding = {};
  private nextRebuild: Resolvable<void> | undefined;

  override resolveState(args: ResolveArgs) {
    return { ...super.resolveState(args), currentPractice: args.selectors.getCurrentPractice(args.state) };
  }

  onStateUpdated_currentPractice(): void {
    this.onPracticeChange().catch(this.reportError);
  }

  async onPracticeChange(): Promise<void> {
    const practice = this.store.selectors.getCurrentPractice(this.store.getState());
    const change = { newPracticeID: practice?.id, oldPracticeID: this.brandedPracticeID };
    if (change.newPracticeID === change.oldPracticeID) return;
    // An app that is made for one practice keeps its look while the store holds none.
    if (!practice && this.props.practiceHandle) return;

    const { onPracticeChange } = this.props;
    if (onPracticeChange && (await onPracticeChange(change)) === false) return;
    this.brandedPracticeID = change.newPracticeID;
    this.practiceTheme = getPracticeTheme(practice);
    await this.updateBranding();
  }

  onScreenResize(): void {
    void this.updateBranding();
  }

  /** Rebuilds the theme from the build's branding record and the practice's, and draws everything anew. */
  async updateBranding(): Promise<void> {
    if (this.isAppReady()) {
      this.pending(this.rebuildTheme, REBUILD_DELAY, 'updateBranding');
      await (this.nextRebuild ??= createResolvable());
    } else {
      // Only a spinner shows, and the start waits.
      this.rebuildTheme();
    }
  }

  /** Settles after the next rebuild, at the latest after the timeout. */
  getBrandingUpdateNotice(timeout = 1000): Promise<void> {
    return new Promise((resolve) => {
      const timer = this.delay(resolve, timeout);
      void (this.nextRebuild ??= createResolvable()).then(() => timer.resolve());
    });
  }

  private rebuildTheme(): void {
    const table = this.theme.rebuildTheme({ ...this.props.theme, ...this.practiceTheme });
    const { nextRebuild } = this;
    this.nextRebuild = undefined;
    this.updateAppConfig();
    void this.redrawEverything().then(() => nextRebuild?.resolve());
    this.emit('themeUpdated', table);
  }
}
