import type { ReadOptions, WriteOptions } from '#/api/vault/health-records';
import { mixinFactory } from '#/component/component-factory';
import type { AwaitingOption } from '#/component/health-documents';
import type { HealthDocument } from '#/core/records/health-record';
import type { UserRecord } from '#/core/records/user';
import type { PlainRecord } from '#/core/utils/records';
import { capitalize } from '#/core/utils/text';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { type HistoryEntry, type ListChanges, toLabel } from './health-lists';

type MaybeUser = UserRecord | null | undefined;

/** Reads and writes a patient's health history. Without a record of the patient both fail, so nothing seems saved. */
export const HealthHistory = mixinFactory(
  'HealthHistory',
  ({ Parent }) =>
    class HealthHistory extends Parent {
      private getHistoryRecord(patient: MaybeUser) {
        return this.getStore(({ state, selectors }) => selectors.findUserHealthRecord(state, patient));
      }

      async loadHistory(patient: MaybeUser, options?: ReadOptions & AwaitingOption): Promise<HealthDocument> {
        return this.requireHistory(await this.getHealthDocument(this.getHistoryRecord(patient), options));
      }

      /** The change gives the sections to write. It runs on each newer document that is read before the write. */
      async saveHistory(
        patient: MaybeUser,
        change: (newest: HealthDocument) => PlainRecord,
        options?: WriteOptions & AwaitingOption,
      ): Promise<HealthDocument> {
        const toChanges = (newest: HealthDocument) => ({ phh: change(newest) });
        return this.requireHistory(await this.updateHealthDocument(this.getHistoryRecord(patient), toChanges, options));
      }

      /** Lists the changes and asks before they are saved. */
      confirmListChanges(itemNamePlural: string, { added, removed }: ListChanges, save: () => unknown): void {
        const renderEntries = (entries: readonly HistoryEntry[], sign: string, color: string) =>
          entries.map((entry) => (
            <AdvancedText key={toLabel(entry)} style={{ color }}>
              {sign + capitalize(toLabel(entry))}
            </AdvancedText>
          ));
        this.showConfirmModal({
          title: this.langTerm('save_list_item', { itemName: itemNamePlural }),
          children: ({ ref }) => (
            <>
              {ref.renderMessage(this.langTerm('you_want_save_changes'))}
              {renderEntries(added, '+', this.styleProp('SUCCESS_COLOR'))}
              {renderEntries(removed, '-', this.styleProp('ERROR_COLOR'))}
            </>
          ),
          onConfirm: () => this.runHandler(save),
        });
      }

      /** When a section was last written, in words. */
      describeUpdate(time: number): string {
        return this.langTerm('last_updated', {
          date: this.writeDate(time, 'shortDay'),
          time: this.writeDate(time, 'timeSlot'),
        });
      }

      private requireHistory(document: HealthDocument | undefined): HealthDocument {
        if (!document) throw new Error(this.langTerm('error_generic_error_message'));
        return document;
      }
    },
);
