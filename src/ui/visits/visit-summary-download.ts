import { mixinFactory } from '#/component/component-factory';
import type { VisitRecord } from '#/core/records/visit';
import { NoViewerError, UnknownAppError } from '#/phone/files/file-types';
import { files } from '#/phone/files/files';

/** The part of `VideoChatActions` that fetches a visit's summary and hands it to a viewer. */
export const VisitSummaryDownload = mixinFactory(
  'VisitSummaryDownload',
  ({ Parent }) =>
    class VisitSummaryDownload extends Parent {
      downloadPDFSummaryAction(visit: VisitRecord, isPatient = false) {
        return this.ombrixAPI('downloadVisitSummaryPDF', { visit, isPatient });
      }

      /** A failure is shown, not passed on. */
      async downloadVisitSummary(visit: VisitRecord, isPatient = false): Promise<void> {
        const download = await this.runNamedAction('downloadPDFSummary', visit, isPatient).catch(() => undefined);
        if (!download) return;
        try {
          await files.openFile(download.document);
        } catch (error) {
          if (error instanceof NoViewerError) this.gotoAppStoreForFileTypeSupport(error);
          else this.showToastError(error);
        }
      }

      gotoAppStoreForFileTypeSupport({ contentType, fileExtension }: Partial<NoViewerError>): void {
        this.showConfirmModal({
          title: this.langTerm('support_needed'),
          message: this.langTerm('external_application_needed'),
          onDeny: () => this.showToastError(this.langTerm('error_opening_summary')),
          onConfirm: () =>
            files.openAppStoreForMimeTypeSupport(contentType, fileExtension).catch((error: unknown) => {
              const message =
                error instanceof UnknownAppError ? error.message : this.langTerm('unable_to_open_app_store');
              this.showAlertModal({ title: this.langTerm('error'), message });
            }),
        });
      }
    },
);
