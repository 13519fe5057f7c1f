import type { HealthDocumentChange } from '#/api/vault/document-merge';
import type { ReadOptions } from '#/api/vault/health-records';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import { Events } from '#/component/events';
import type { ResolveArgs } from '#/component/store-binding';
import type { HealthDocument, HealthRecord } from '#/core/records/health-record';
import type { ID } from '#/core/records/id';
import type { ChartQuestion } from '#/core/records/practice';
import type { VisitRecord } from '#/core/records/visit';
import { SessionEndedError } from '#/core/session-ended-error';
import { isFilled } from '#/core/utils/records';
import type { StyleValue } from '#/framework/theme/style';
import { fetchVisit } from '#/push/visit-event';
import type { FieldHandle } from '#/ui/fields/field/field-props';
import { type ChartEntry, readComplaint, withComplaint, withEntry } from '../chart-document';

/** Notes that were read longer ago are read again when somebody begins to write. */
const STALE_TIME = 10_000;

export interface ChartFragmentProps extends ComponentProps {
  /** The current visit unless given. A host whose visit may change gives its id as the `key` too. */
  visit?: VisitRecord | null;
  /** Nothing can be changed but by an addendum. */
  viewOnly?: boolean;
  /** The chart is closed: "Add Addendum" stands in the place of the other buttons. */
  showAddendum?: boolean;
  /** Shown unless false. */
  showChiefComplaint?: boolean;
  chartContainerStyle?: StyleValue;
  onSignNow?: () => unknown;
  onSignLater?: () => unknown;
  onSaveNow?: () => unknown;
  onSaveTemplate?: () => unknown;
}

interface OwnState {
  /** Whether the newest document has been asked for. Over an old copy one would replace notes without seeing them. */
  isOpen: boolean;
  loadFailure: string | null;
  /** Why the latest change could not even be kept for a later write. */
  editFailure: string | null;
}

/**
 * The lower layer of `ChartFragment`: the visit's health document. What is typed lies in it at once; the vault's engine
 * writes it by itself, whichever page is shown.
 */
export const DocumentLayer = componentFactory(
  'ChartDocumentLayer',
  ({ Parent }) =>
    class DocumentLayer extends Parent {
      declare readonly props: ChartFragmentProps;
      /** With the blanks around it, which are not stored. */
      protected typedComplaint: string | undefined;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const visit = this.props.visit ?? selectors.getCurrentVisit(state);
        const healthRecord = selectors.getVisitHealthRecord(state, visit);
        return {
          ...super.resolveState(args),
          ...this.getState<OwnState>({ isOpen: false, loadFailure: null, editFailure: null }),
          visit,
          healthRecord,
          // The vault changes the record in place, so the content is what tells of a change.
          healthDocument: healthRecord?.document,
          isCurrentVisit: visit?.id === selectors.getCurrentVisitID(state),
          intakeForm: selectors.getCurrentVisitIntakeForm(state),
        };
      }

      onStateUpdated_healthRecord(record: HealthRecord | undefined): void {
        if (record && !this.getAPI().zemloxAPI.phiDocumentNeedsLoading(this, record)) this.setState({ isOpen: true });
        void this.loadChart();
      }

      override componentMounted(): void {
        super.componentMounted();
        this.on('cameToFront', this.catchUp, this.getApp());
        // What is known shows at once, and may be two minutes old.
        void this.refreshChart({ force: true });
      }

      override componentUnmounting(): void {
        super.componentUnmounting();
        if (!this.props.viewOnly) this.runHandler(this.writeOnLeaving);
      }

      /** Until the newest notes are there. */
      protected isLocked(): boolean {
        return !this.props.viewOnly && !this.getState('isOpen');
      }

      protected getDocument(): HealthDocument | undefined {
        return this.getState('healthRecord')?.document;
      }

      async loadChart(): Promise<void> {
        const { healthRecord } = this.getState();
        let loadFailure: string | null = null;
        try {
          const awaitingState = healthRecord?.document ? false : 'data';
          const document = await this.getHealthDocument(healthRecord, { awaitingState });
          if (!document) loadFailure = this.langTerm('error_generic_error_message');
        } catch (error) {
          if (error instanceof SessionEndedError) return;
          loadFailure = this.getErrorMessage(error);
        }
        if (healthRecord?.id === this.getState('healthRecord')?.id)
          this.setState({ loadFailure, isOpen: Boolean(healthRecord) });
      }

      onRetryLoad(): Promise<void> {
        return this.loadChart();
      }

      /** Unnoticed: a chart that can't be refreshed is still good to write in. */
      async refreshChart(options: ReadOptions = { staleTime: STALE_TIME }): Promise<void> {
        const { healthRecord, isOpen } = this.getState();
        if (!healthRecord || !isOpen) return;
        await this.getAPI()
          .zemloxAPI.getPHIDocument(this, healthRecord, options)
          .catch(() => {});
      }

      /** A colleague may have written more meanwhile, or signed. */
      private async catchUp(): Promise<void> {
        const visitID = this.getState('visit')?.id;
        await Promise.all([this.refreshChart({ force: true }), fetchVisit(this, visitID).catch(() => {})]);
      }

      /** Whoever begins to write is to see what others have written. */
      onFieldFocus(): void {
        if (!this.props.viewOnly) void this.refreshChart();
      }

      /** Writes all that was typed, now. Fails when that fails. */
      async flushChartDataUpdates(): Promise<void> {
        this.shareComplaint();
        await this.updateHealthDocument(this.getState('healthRecord'));
      }

      protected async writeOnLeaving(): Promise<void> {
        this.shareComplaint();
        await this.getAPI().zemloxAPI.writeUnwrittenChanges();
      }

      private async keepTyped(change: HealthDocumentChange, seen?: HealthDocument): Promise<void> {
        const { healthRecord, editFailure } = this.getState();
        try {
          const options = { localUpdateOnly: true, awaitingState: false, seen } as const;
          await this.updateHealthDocument(healthRecord, change, options);
          if (editFailure) this.setState({ editFailure: null });
        } catch (error) {
          if (!(error instanceof SessionEndedError)) this.setState({ editFailure: this.getErrorMessage(error) });
        }
      }

      /** The intake question that the complaint answers. The session holds only those of the current visit. */
      getIntakeFormFieldByName(name: string) {
        const { intakeForm, isCurrentVisit } = this.getState();
        return isCurrentVisit ? intakeForm.find((question) => question.name === name) : undefined;
      }

      onChangeComplaint(typed: string | null, _event: unknown, { changedText = '' }: FieldHandle): void {
        this.typedComplaint = typed ?? '';
        const complaint = this.typedComplaint.trim();
        if (complaint === readComplaint(this.getDocument()).trim()) return;
        const seen = { reason: { response: changedText.trim() } };
        void this.keepTyped(withComplaint(complaint, this.getIntakeFormFieldByName('reason')), seen);
      }

      /** Shows a changed complaint among the visit's answers too. */
      shareComplaint(): void {
        const document = this.getDocument();
        if (this.typedComplaint === undefined || !document) return;
        this.typedComplaint = undefined;
        const answers = [document.reason, document.description].flat().filter(isFilled);
        void this.getStore(({ state, selectors, dispatch, actions }) => {
          // Asked anew: the session may have gone on to another patient's visit since the last notice.
          const isCurrentVisit = selectors.getCurrentVisitID(state) === this.getState('visit')?.id;
          return isCurrentVisit && dispatch(actions.updateSessionVisitQuestions(answers));
        });
      }

      /**
       * Puts a note in the place of the question's former one: at once in the vault, or with the next write. `changed` is
       * the text that it was made of, where somebody has typed it.
       */
      async saveChartData(
        { label = '', links_to_patient_details, own_summary_page }: ChartQuestion,
        template_id: ID | undefined,
        value: string,
        extra: Partial<ChartEntry> = {},
        localUpdateOnly = false,
        changed?: string,
      ): Promise<void> {
        if (this.props.viewOnly) return;
        const entry = { label, name: label, template_id, links_to_patient_details, value, own_summary_page, ...extra };
        const seen = changed === undefined ? undefined : { chart: [{ label, value: changed }] };
        if (localUpdateOnly) await this.keepTyped(withEntry(entry), seen);
        else await this.updateHealthDocument(this.getState('healthRecord'), withEntry(entry));
      }
    },
  { mixins: [Events] },
);
