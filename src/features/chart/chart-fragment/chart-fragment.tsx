import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { HealthDocumentChange } from '#/api/vault/document-merge';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { isHistoricalVisit, isVisitActive } from '#/core/domain/visit-states';
import type { HealthDocument } from '#/core/records/health-record';
import type { ID } from '#/core/records/id';
import type { VisitRecord } from '#/core/records/visit';
import { SessionEndedError } from '#/core/session-ended-error';
import { isFilled } from '#/core/utils/records';
import { capitalize } from '#/core/utils/text';
import type { StyleValue } from '#/framework/theme/style';
import type { ChartFieldEvent } from '#/ui/fields/chart/chart-field';
import { DynamicFieldList } from '#/ui/fields/dynamic-field-list/dynamic-field-list';
import type { FieldDefinition } from '#/ui/fields/dynamic-field-list/question-types';
import { toText } from '#/ui/fields/field/caption';
import { Form } from '#/ui/fields/form/form';
import { TextField } from '#/ui/fields/text/text-field';
import { type ButtonDefinition, type ButtonDefinitions, ButtonsHelper } from '#/ui/toolkit/buttons/buttons-helper';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { LoadFailure } from '#/ui/toolkit/lists/load-failure/load-failure';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import {
  type ChartEntry,
  findEntry,
  findTemplate,
  getEntryTemplateID,
  isFormTemplate,
  type NotedQuestion,
  readAddenda,
  readChartQuestions,
  readComplaint,
  type TemplateResponse,
  withAddendum,
  withComplaint,
  withEntry,
  withoutEntry,
} from '../chart-document';
import { TemplateForm } from '../template-form/template-form';
import { Triggers } from '../triggers/triggers';
import { chartFragmentStyles } from './chart-fragment-styles';

export interface ChartFragmentProps extends ComponentProps {
  /** The current visit unless given. */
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
  /** The form template that is open, and the question that it answers. */
  templateID: ID | null;
  question: NotedQuestion | null;
  addendumMode: boolean;
  /** The provider has put off signing. Counts as signed until the next change. */
  signLater: boolean;
  loadFailure: string | null;
  /** Why the latest change could not even be kept for a later write. */
  editFailure: string | null;
}

const NOTHING_OPEN: OwnState = {
  templateID: null,
  question: null,
  addendumMode: false,
  signLater: false,
  loadFailure: null,
  editFailure: null,
};

const toTriggerEventID = (name: string) =>
  `trigger${capitalize(name.replace(/[^A-Za-z0-9]+(.?)/g, (_, letter: string) => letter.toUpperCase()))}`;

/**
 * A provider's notes on one visit. What is typed lies in the visit's health document at once; the vault's engine
 * writes it by itself, whichever page is shown.
 */
export const ChartFragment = componentFactory(
  'ChartFragment',
  ({ Parent }) =>
    class ChartFragment extends Parent {
      declare readonly props: ChartFragmentProps & InstanceType<typeof Parent>['props'];
      override styleSheet = chartFragmentStyles;
      /** With the blanks around it, which are not stored. */
      private typedComplaint: string | undefined;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const visit = this.props.visit ?? selectors.getCurrentVisit(state);
        return {
          ...super.resolveState(args),
          ...this.getState(NOTHING_OPEN),
          visit,
          healthRecord: selectors.getVisitHealthRecord(state, visit),
          // The vault changes the record in place, so the content is what tells of a change.
          healthDocument: selectors.getVisitHealthRecord(state, visit)?.document,
          isCurrentVisit: visit?.id === selectors.getCurrentVisitID(state),
          intakeForm: selectors.getCurrentVisitIntakeForm(state),
          chartQuestions: selectors.getCurrentPractice(state)?.chart_questions,
          triggers: this.getTriggerPracticeTriggers(),
        };
      }

      onStateUpdated_healthRecord(): void {
        void this.loadChart();
      }

      override componentUnmounting(): void {
        super.componentUnmounting();
        if (!this.props.viewOnly) this.runHandler(this.writeOnLeaving);
      }

      override getTriggerCurrentVisit(): VisitRecord | null | undefined {
        return this.getState('visit');
      }

      private getDocument(): HealthDocument | undefined {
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
        if (healthRecord?.id === this.getState('healthRecord')?.id) this.setState({ loadFailure });
      }

      onRetryLoad(): Promise<void> {
        return this.loadChart();
      }

      /** Writes all that was typed, now. Fails when that fails. */
      async flushChartDataUpdates(): Promise<void> {
        if (this.props.viewOnly) return;
        this.shareComplaint();
        await this.updateHealthDocument(this.getState('healthRecord'));
      }

      private async writeOnLeaving(): Promise<void> {
        this.shareComplaint();
        await this.getAPI().zemloxAPI.writeUnwrittenChanges();
        const { visit } = this.getState();
        const store = this.getStore();
        const isUnwritten = () => store.selectors.getVisitHealthRecord(store.getState(), visit)?.hasFailedWrite;
        if (!isUnwritten()) return;

        const removeToast = this.showToast({ type: 'error', message: this.langTerm('notes_not_saved_yet') });
        const unsubscribe = store.subscribe(() => {
          if (isUnwritten()) return;
          removeToast();
          unsubscribe();
        });
      }

      private async keepTyped(change: HealthDocumentChange): Promise<void> {
        const { healthRecord, editFailure } = this.getState();
        try {
          await this.updateHealthDocument(healthRecord, change, { localUpdateOnly: true, awaitingState: false });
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

      onChangeComplaint(typed: string | null): void {
        this.typedComplaint = typed ?? '';
        const complaint = this.typedComplaint.trim();
        if (complaint === readComplaint(this.getDocument()).trim()) return;
        void this.keepTyped(withComplaint(complaint, this.getIntakeFormFieldByName('reason')));
      }

      /** Shows a changed complaint among the visit's answers too. */
      shareComplaint(): void {
        const document = this.getDocument();
        if (this.typedComplaint === undefined || !document || !this.getState('isCurrentVisit')) return;
        this.typedComplaint = undefined;
        const answers = [document.reason, document.description].flat().filter(isFilled);
        void this.getStore(({ dispatch, actions }) => dispatch(actions.updateSessionVisitQuestions(answers)));
      }

      /** Puts a note in the place of the question's former one: at once in the vault, or with the next write. */
      async saveChartData(
        { label, links_to_patient_details, own_summary_page }: NotedQuestion,
        template_id: ID | undefined,
        value: string,
        extra: Partial<ChartEntry> = {},
        localUpdateOnly = false,
      ): Promise<void> {
        if (this.props.viewOnly) return;
        const entry = { label, name: label, template_id, links_to_patient_details, value, own_summary_page, ...extra };
        if (localUpdateOnly) await this.keepTyped(withEntry(entry));
        else await this.updateHealthDocument(this.getState('healthRecord'), withEntry(entry));
      }

      onEditChartText({ question, value }: ChartFieldEvent & { value: string }): void {
        if (this.props.viewOnly) return;
        void this.saveChartData(question as NotedQuestion, undefined, value, {}, true);
        if (this.getState('signLater')) this.setState({ signLater: false });
      }

      /** False leaves the field's text as it is. */
      async onTemplateSelected({ question, template }: ChartFieldEvent): Promise<false | undefined> {
        if (this.props.viewOnly || !template) return false;
        if (isFormTemplate(template)) {
          this.loadRobustTemplate(question as NotedQuestion, template.id);
          return false;
        }
        await this.saveChartData(question as NotedQuestion, template.id, toText(template.output), {}, true);
        return undefined;
      }

      /** Opens the form that made the note, also when the practice no longer offers it. */
      onEditTemplate({ question }: ChartFieldEvent): void {
        const templateID = getEntryTemplateID(findEntry(this.getDocument(), question.label));
        if (this.props.viewOnly || templateID === undefined) return;
        this.loadRobustTemplate(question as NotedQuestion, templateID);
        this.setState({ signLater: false });
      }

      loadRobustTemplate(question: NotedQuestion, templateID: ID): void {
        this.shareComplaint();
        void this.getAPI().zemloxAPI.writeUnwrittenChanges();
        this.setState({ question, templateID });
      }

      onCloseTemplate(): void {
        this.setState({ templateID: null });
      }

      async saveRobustTemplate({ text, responses }: { text: string; responses: TemplateResponse[] }): Promise<void> {
        const { question, templateID } = this.getState();
        if (!question || templateID === null) return;
        await this.saveChartData(question, templateID, text, {
          generated_from_dynamic_template_id: templateID,
          concise_template_responses: responses,
        });
        this.onCloseTemplate();
        await this.callProvidedCallback('onSaveTemplate');
      }

      async removeTemplate(): Promise<void> {
        const { question, healthRecord } = this.getState();
        await this.updateHealthDocument(healthRecord, withoutEntry(question?.label));
        this.onCloseTemplate();
      }

      /** For a host's way back. False keeps its page: only the open template closes. */
      onBack(): false | undefined {
        if (this.getState('templateID') === null) return undefined;
        this.onCloseTemplate();
        return false;
      }

      async signChartAction(visit: VisitRecord): Promise<void> {
        await this.flushChartDataUpdates();
        const { signed_at } = await this.ombrixAPI('signVisit', { visitID: visit.id });
        await this.getStore(({ dispatch, actions }) => dispatch(actions.updateVisits([{ id: visit.id, signed_at }])));
      }

      async saveChartAction(): Promise<void> {
        await this.flushChartDataUpdates();
      }

      private async sign(): Promise<void> {
        const { visit } = this.getState();
        if (!visit) return;
        await this.runDataAction('signChart', visit);
        await this.callProvidedCallback('onSignNow');
      }

      private async putOffSigning(): Promise<void> {
        await this.onSaveNow();
        await this.callProvidedCallback('onSignLater');
        this.setState({ signLater: true });
      }

      onSignNow(): void {
        this.showConfirmModal({
          title: this.langTerm('sign_notes'),
          message: this.langTerm('are_you_sure_you_want_to_sign_your_notes'),
          onConfirm: () => this.runHandler(this.sign),
        });
      }

      onSignLater(): void {
        this.showConfirmModal({
          title: this.langTerm('please_confirm'),
          message: this.langTerm('you_want_sign_later'),
          onConfirm: () => this.runHandler(this.putOffSigning),
        });
      }

      async onSaveNow(): Promise<void> {
        await this.runAction('saveChart');
        await this.callProvidedCallback('onSaveNow');
      }

      toggleAddendumMode(): void {
        this.setState(({ addendumMode }) => ({ addendumMode: !addendumMode }));
      }

      async saveAddendumAction(text: string): Promise<void> {
        const note = { visit_id: this.getState('visit')?.id, posted_at: new Date().toISOString(), text };
        await this.updateHealthDocument(this.getState('healthRecord'), withAddendum(note));
      }

      async onSaveAddendum(): Promise<void> {
        const { addendum } = await this.getFormData<{ addendum: string }>(true, 'addendumForm');
        await this.runAction('saveAddendum', addendum);
        this.setState({ addendumMode: false });
      }

      private getChartButtons(): ButtonDefinitions {
        const { viewOnly, showAddendum } = this.props;
        const { visit, signLater } = this.getState();
        const isSigned = signLater || Boolean(visit?.signed_at);
        const isActive = isVisitActive(visit);
        const isHistorical = isHistoricalVisit(visit);
        if (showAddendum) {
          return [
            {
              name: 'addAddendum',
              eventID: 'addAddendum',
              testID: 'addChartAddendum',
              caption: this.langTerm('add_addendum'),
              onPress: this.toggleAddendumMode,
            },
          ];
        }
        if (viewOnly) return [];
        return [
          !isSigned &&
            (isActive || isHistorical) && {
              name: 'sign',
              eventID: 'chartingSignNoteNow',
              testID: 'signChartNotes',
              caption: this.langTerm('sign_notes'),
              onPress: this.onSignNow,
            },
          !isSigned &&
            isActive && {
              name: 'signLater',
              type: 'link',
              eventID: 'chartingSignNoteLater',
              testID: 'saveChartSignLater',
              caption: this.langTerm('save_now_sign_later'),
              disabled: this.isWaiting(),
              onPress: this.onSignLater,
            },
          !isActive &&
            (!isHistorical || isSigned) && {
              name: 'save',
              eventID: 'chartingSaveNow',
              testID: 'saveChartNotes',
              caption: this.langTerm('save'),
              onPress: this.onSaveNow,
            },
        ];
      }

      private getTriggerButtons(): ButtonDefinition[] {
        const offered = this.getState('triggers').filter(({ kind }) => kind === 'activevisit:chart');
        return offered.map(({ name, label }) => ({
          name: `trigger-${name}`,
          eventID: toTriggerEventID(name),
          testID: toTriggerEventID(name),
          caption: toText(label) || name,
          onPress: () => this.showTriggerSendModal(name),
        }));
      }

      override getButtons(): ButtonDefinitions {
        return [...this.getChartButtons(), ...this.getTriggerButtons()];
      }

      private buildFields(
        questions: readonly NotedQuestion[],
        document: HealthDocument | undefined,
        viewOnly: boolean | undefined,
      ): FieldDefinition[] {
        return questions.map((question) => {
          const entry = findEntry(document, question.label);
          return {
            kind: 'chart',
            name: question.name || question.label,
            label: question.label,
            props: {
              question,
              questionResponse: entry,
              value: getEntryTemplateID(entry),
              viewOnly,
              validate: null,
              onTemplateSelected: this.onTemplateSelected,
              onEditTemplate: this.onEditTemplate,
              onTextChange: this.onEditChartText,
            },
          };
        });
      }

      private renderProblem(): ReactNode {
        const { healthRecord, loadFailure, editFailure } = this.getState();
        if (loadFailure) return <LoadFailure message={loadFailure} onRetry={this.onRetryLoad} />;
        if (!editFailure && !healthRecord?.hasFailedWrite) return null;
        const message = [this.langTerm('notes_not_saved_yet'), editFailure].filter(Boolean).join(' ');
        return <LoadFailure message={message} onRetry={this.onSaveNow} />;
      }

      private renderComplaint(): ReactNode {
        const stored = readComplaint(this.getDocument());
        const isStored = this.typedComplaint?.trim() === stored.trim();
        return (
          <TextField
            field="chiefComplaint"
            testID="cheifComplaint"
            caption={this.langTerm('chief_complaint')}
            value={isStored ? this.typedComplaint : stored}
            viewOnly={this.props.viewOnly}
            autoExpand
            onChange={this.onChangeComplaint}
            onBlur={this.shareComplaint}
          />
        );
      }

      private renderAddenda(): ReactNode {
        const notes = readAddenda(this.getDocument());
        if (notes.length === 0) return null;
        return (
          <View style={this.style('addenda')} testID="chartAddenda">
            <AdvancedText role="heading" style={this.style('addendumTitle')}>
              {this.langTerm('addendum')}
            </AdvancedText>
            {notes.map(({ posted_at, text }, index) => (
              <View key={index}>
                <AdvancedText style={this.style('addendumTime')}>{this.writeDate(posted_at, 'addendum')}</AdvancedText>
                <AdvancedText style={this.style('addendumText')}>{text}</AdvancedText>
              </View>
            ))}
          </View>
        );
      }

      private renderAddendumMode(): ReactNode {
        return (
          <>
            <Form ref={this.captureReference('addendumForm')} style={this.style('addendumField')}>
              <TextField
                field="addendum"
                testID="chartAddendum"
                caption={this.langTerm('start_typing_to_add_an_addendum')}
                labelPosition="placeholder"
                textInputContainerStyle={this.style('addendumInput')}
                validate="required"
                multiline
              />
            </Form>
            {this.renderButtons({
              buttons: [
                {
                  name: 'saveAddendum',
                  eventID: 'saveAddendum',
                  testID: 'saveAddendum',
                  caption: this.langTerm('save_addendum'),
                  onPress: this.onSaveAddendum,
                },
                {
                  name: 'cancelAddendum',
                  type: 'link',
                  eventID: 'cancelAddendum',
                  testID: 'cancelChartAddendum',
                  caption: this.langTerm('cancel'),
                  onPress: this.toggleAddendumMode,
                },
              ],
            })}
          </>
        );
      }

      private renderChart(): ReactNode {
        const { viewOnly, showChiefComplaint } = this.props;
        const questions = this.memoize(readChartQuestions, this.getState('chartQuestions'));
        const fields = this.memoizeWithCacheID('fields', this.buildFields, [questions, this.getDocument(), viewOnly]);
        return (
          <>
            {showChiefComplaint !== false && this.renderComplaint()}
            {fields.length > 0 && <DynamicFieldList fields={fields} noOptional />}
            {this.renderAddenda()}
            {this._renderButtons()}
          </>
        );
      }

      private renderTemplate(question: NotedQuestion | null, templateID: ID): ReactNode {
        return (
          <TemplateForm
            template={findTemplate(question ?? undefined, templateID)}
            entry={findEntry(this.getDocument(), question?.label)}
            onSave={this.saveRobustTemplate}
            onRemove={this.removeTemplate}
            onClose={this.onCloseTemplate}
          />
        );
      }

      private renderContent(): ReactNode {
        const { addendumMode, templateID, question, loadFailure } = this.getState();
        if (!this.getDocument()) {
          return !loadFailure && <LoadingSpinner size="large" containerStyle={this.style('spinner')} />;
        }
        if (addendumMode) return this.renderAddendumMode();
        if (templateID !== null && !this.props.viewOnly) return this.renderTemplate(question, templateID);
        return this.renderChart();
      }

      override render(): ReactNode {
        return (
          <View style={this.style('container', this.props.chartContainerStyle)} testID={this.props.testID}>
            {this.renderProblem()}
            {this.renderContent()}
          </View>
        );
      }
    },
  { mixins: [Triggers, ButtonsHelper] },
);
