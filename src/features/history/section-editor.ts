import { mixinFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { Latest } from '#/core/latest';
import type { HealthDocument } from '#/core/records/health-record';
import type { UserRecord } from '#/core/records/user';
import { HealthHistory } from './health-history';

/** Loads one section of a patient's health history, for a component that shows and edits it. */
export const SectionEditor = mixinFactory(
  'SectionEditor',
  ({ Parent }) =>
    class SectionEditor extends Parent {
      private readonly loads = new Latest();

      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          ...this.getState<{ loadFailure: string | null; updatedAt: number | undefined }>({
            loadFailure: null,
            updatedAt: undefined,
          }),
        };
      }

      override componentMounted(): void {
        super.componentMounted();
        const app = this.getApp();
        app.on('cameToFront', this.refresh);
        this.addCleanup(() => app.off('cameToFront', this.refresh));
      }

      getPatient(): UserRecord | null | undefined {
        return undefined;
      }

      /** Takes the section, and when it was last written, into the state. */
      showStored(_document: HealthDocument): void {}

      /** Whether newer entries would take the place of what the person has changed. */
      hasChanges(): boolean {
        return false;
      }

      /** Unnoticed: what is shown already stays when this fails. */
      private async refresh(): Promise<void> {
        const isLatest = this.loads.watch();
        const options = { force: true, awaitingState: false } as const;
        const document = await this.loadHistory(this.getPatient(), options).catch(() => undefined);
        if (document && isLatest() && !this.hasChanges()) this.showStored(document);
      }

      async loadHealthRecord(): Promise<void> {
        const isLatest = this.loads.begin();
        this.setState({ loadFailure: null });
        try {
          const document = await this.loadHistory(this.getPatient(), { force: true });
          if (isLatest()) this.showStored(document);
        } catch (error) {
          if (isLatest()) this.setState({ loadFailure: this.getErrorMessage(error) });
        }
      }
    },
  HealthHistory,
);
