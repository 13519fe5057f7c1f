import { componentFactory } from '#/component/component-factory';
import type { HealthDocument, HealthRecord } from '#/core/records/health-record';
import { readComplaint, readEntries } from '../chart-document';
import { DocumentLayer } from './document-layer';

/** Whether the notes hold nothing but what stood there before, or less. */
function areRead(notes: HealthDocument | undefined, seen: HealthDocument | undefined): boolean {
  const known = new Map(readEntries(seen).map(({ label, value }) => [label, value]));
  const isRead = (text: unknown, former: unknown) => !text || text === former;
  return (
    readEntries(notes).every(({ label, value }) => isRead(value, known.get(label))) &&
    isRead(readComplaint(notes), readComplaint(seen))
  );
}

/** The second layer of `ChartFragment`: tells what becomes of the notes, on whichever page the person is by then. */
export const NoticesLayer = componentFactory(
  'ChartNoticesLayer',
  ({ Parent }) =>
    class NoticesLayer extends Parent {
      private told = { joinedTexts: 0, hasFailedWrite: false };
      private hasLeft = false;
      private stopWatching = () => {};
      private takeDownFailure = () => {};

      override componentMounted(): void {
        super.componentMounted();
        if (this.props.viewOnly) return;
        this.told.joinedTexts = this.readRecord()?.joinedTexts ?? 0;
        this.stopWatching = this.getStore().subscribe(this.tellNews);
      }

      private readRecord(): HealthRecord | undefined {
        const visit = this.getState('visit');
        return this.getStore(({ state, selectors }) => selectors.getVisitHealthRecord(state, visit));
      }

      private tellNews(): void {
        const { joinedTexts = 0, hasFailedWrite = false } = this.readRecord() ?? {};
        const { told } = this;
        this.told = { joinedTexts, hasFailedWrite };
        if (joinedTexts > told.joinedTexts)
          this.showToast({ type: 'warning', message: this.langTerm('note_changed_by_others') });
        if (hasFailedWrite && !told.hasFailedWrite) this.tellOfFailedWrite();
        if (hasFailedWrite) return;
        this.takeDownFailure();
        if (this.hasLeft) this.stopWatching();
      }

      private tellOfFailedWrite(): void {
        this.takeDownFailure();
        this.takeDownFailure = this.showLoss(this.describeFailedWrite(this.readRecord()));
      }

      protected describeFailedWrite({ writeRefusal }: Partial<HealthRecord> = {}): string {
        if (!writeRefusal) return this.langTerm('notes_not_saved_yet');
        return `${this.langTerm('notes_refused')} ${this.memoize(this.getErrorMessage, writeRefusal)}`;
      }

      protected override async writeOnLeaving(): Promise<void> {
        await super.writeOnLeaving();
        this.hasLeft = true;
        if (!this.readRecord()?.hasFailedWrite) this.stopWatching();
      }

      /** A signature would also cover what has come up unread. */
      protected mayBeSigned(seen: HealthDocument | undefined): boolean {
        const isRead = areRead(this.getDocument(), seen);
        if (!isRead) this.showToast({ type: 'warning', message: this.langTerm('notes_changed_before_signing') });
        return isRead;
      }
    },
  DocumentLayer,
);
