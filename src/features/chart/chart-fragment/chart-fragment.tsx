import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { isSameID } from '#/core/domain/ids';
import { isHistoricalVisit, isVisitActive } from '#/core/domain/visit-states';
import type { HealthDocument } from '#/core/records/health-record';
import type { ID } from '#/core/records/id';
import type { ChartQuestion } from '#/core/records/practice';
import type { VisitRecord } from '#/core/records/visit';
import { capitalize, toCamelCase, toText } from '#/core/utils/text';
import { fetchVisit } from '#/push/visit-event';
import { freshCheck } from '#/store/fresh-check';
import { write } from '#/store/write';
import type { ChartFieldEvent, ChartTextChange } from '#/ui/fields/chart/chart-field';
import { DynamicFieldList } from '#/ui/fields/dynamic-field-list/dynamic-field-list';
import type { FieldDefinition } from '#/ui/fields/dynamic-field-list/question-types';
import { TextField } from '#/ui/fields/text/text-field';
import type { ButtonDefinition, ButtonDefinitions } from '#/ui/toolkit/buttons/buttons-helper';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { LoadFailure } from '#/ui/toolkit/lists/load-failure/load-failure';
import {
  findEntry,
  findTemplate,
  getEntryTemplateID,
  isFormTemplate,
  isWithoutWords,
  readChartQuestions,
  readComplaint,
  type TemplateResponse,
  withoutEntry,
} from '../chart-document';
import { TemplateForm } from '../template-form/template-form';
import { Triggers } from '../triggers/triggers';
import { AddendumLayer } from './addendum-layer';
import { chartFragmentStyles } from './chart-fragment-styles';

export type { ChartFragmentProps } from './document-layer';

interface OwnState {
  /** The form template that is open, and the question that it answers. */
  templateID: ID | null;
  question: ChartQuestion | null;
  /** The provider has put off signing. Counts as signed until the next change. */
  signLater: boolean;
}

const NOTHING_OPEN: OwnState = { templateID: null, question: null, signLater: false };

const toTriggerEventID = (name: string) => `trigger${capitalize(toCamelCase(name))}`;

/** A provider's notes on one visit, with what was added after it was closed. */
export const ChartFragment = componentFactory(
  'ChartFragment',
  ({ Parent }) =>
    class ChartFragment extends Parent {
      override styleSheet = chartFragmentStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          ...this.getState(NOTHING_OPEN),
          chartQuestions: selectors.getCurrentPractice(state)?.chart_questions,
          triggers: this.getTriggerPracticeTriggers(),
          userID: selectors.getMasterUserID(state),
        };
      }

      override getTriggerCurrentVisit(): VisitRecord | null | undefined {
        return this.getState('visit');
      }

      onEditChartText({ question, value, changed }: ChartTextChange): void {
        if (this.props.viewOnly) return;
        void this.saveChartData(question, undefined, value, {}, true, changed);
        if (this.getState('signLater')) this.setState({ signLater: false });
      }

      /** False leaves the field's text as it is. */
      async onTemplateSelected({ question, template }: ChartFieldEvent): Promise<false | undefined> {
        if (this.props.viewOnly || !template || !(await this.mayReplaceNote(question))) return false;
        if (isFormTemplate(template)) {
          this.loadRobustTemplate(question, template.id);
          return false;
        }
        await this.saveChartData(question, template.id, toText(template.output), {}, true);
        return undefined;
      }

      /** Asks where the note holds words of its own. Without any, a template takes the place of another unasked. */
      private mayReplaceNote(question: ChartQuestion): Promise<boolean> {
        const entry = findEntry(this.getDocument(), question.label);
        const output = toText(findTemplate(question, entry?.template_id ?? undefined)?.output);
        if (isWithoutWords(entry, output)) return Promise.resolve(true);
        return new Promise((resolve) => {
          this.showConfirmModal({
            title: this.langTerm('replace_note'),
            message: this.langTerm('replace_note_message'),
            onConfirm: () => resolve(true),
            onClose: () => resolve(false),
          });
        });
      }

      /** Opens the form that made the note, also when the practice no longer offers it. */
      onEditTemplate({ question }: ChartFieldEvent): void {
        const templateID = getEntryTemplateID(findEntry(this.getDocument(), question.label));
        if (this.props.viewOnly || templateID === undefined) return;
        this.loadRobustTemplate(question, templateID);
        this.setState({ signLater: false });
      }

      loadRobustTemplate(question: ChartQuestion, templateID: ID): void {
        this.shareComplaint();
        void this.getAPI().zemloxAPI.writeUnwrittenChanges();
        // A copy for each opening, so that a late answer closes no form but its own.
        this.setState({ question: { ...question }, templateID });
      }

      onCloseTemplate(): void {
        this.setState({ templateID: null });
      }

      private closeFormOf(question: ChartQuestion | null): void {
        if (this.getState('question') === question) this.onCloseTemplate();
      }

      async saveRobustTemplate({ text, responses }: { text: string; responses: TemplateResponse[] }): Promise<void> {
        const { question, templateID } = this.getState();
        if (!question || templateID === null) return;
        await this.saveChartData(question, templateID, text, {
          generated_from_dynamic_template_id: templateID,
          concise_template_responses: responses,
        });
        this.closeFormOf(question);
        await this.callProvidedCallback('onSaveTemplate');
      }

      async removeTemplate(): Promise<void> {
        const { question, healthRecord } = this.getState();
        await this.updateHealthDocument(healthRecord, withoutEntry(question?.label));
        this.closeFormOf(question);
      }

      /** For a host's way back. False keeps its page: only the open template closes. */
      onBack(): false | undefined {
        if (this.getState('templateID') === null) return undefined;
        this.onCloseTemplate();
        return false;
      }

      async signChartAction(visit: VisitRecord): Promise<void> {
        const signed_at = await write<string>(this, {
          subject: `signature of visit ${visit.id}`,
          visit,
          send: async (signedAt) =>
            signedAt ?? (await this.ombrixAPI('signVisit', { visitID: visit.id })).signed_at ?? '',
          find: async () => (await fetchVisit(this, visit.id, { glance: true }))?.signed_at ?? undefined,
        });
        await this.getStore(({ dispatch, actions }) => dispatch(actions.updateVisits([{ id: visit.id, signed_at }])));
      }

      async saveChartAction(): Promise<void> {
        await this.flushChartDataUpdates();
      }

      private async sign(seen: HealthDocument | undefined): Promise<void> {
        const { visit } = this.getState();
        if (!visit) return;
        // It also reads what others have written.
        await freshCheck(() => this.runDataAction('saveChart'))();
        if (!this.mayBeSigned(seen)) return;
        await this.runDataAction('signChart', visit);
        await this.callProvidedCallback('onSignNow');
      }

      private async putOffSigning(): Promise<void> {
        await this.onSaveNow();
        await this.callProvidedCallback('onSignLater');
        this.setState({ signLater: true });
      }

      onSignNow(): void {
        // What comes up behind the question is not read.
        const seen = this.getDocument();
        this.showConfirmModal({
          title: this.langTerm('sign_notes'),
          message: this.langTerm('are_you_sure_you_want_to_sign_your_notes'),
          onConfirm: () => this.runHandler(() => this.sign(seen)),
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

      private getChartButtons(): ButtonDefinitions {
        const { viewOnly, showAddendum } = this.props;
        const { visit, signLater, userID } = this.getState();
        // The server takes no colleague's signature.
        const maySign = !visit?.preferred_physician_id || isSameID(visit.preferred_physician_id, userID);
        const isSigned = signLater || Boolean(visit?.signed_at);
        const isActive = isVisitActive(visit);
        const isSignable = maySign && !isSigned && (isActive || isHistoricalVisit(visit));
        const isWaiting = this.isWaiting() || this.isLocked();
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
          isSignable && {
            name: 'sign',
            eventID: 'chartingSignNoteNow',
            testID: 'signChartNotes',
            caption: this.langTerm('sign_notes'),
            waiting: isWaiting,
            disabled: isWaiting,
            onPress: this.onSignNow,
          },
          isSignable &&
            isActive && {
              name: 'signLater',
              type: 'link',
              eventID: 'chartingSignNoteLater',
              testID: 'saveChartSignLater',
              caption: this.langTerm('save_now_sign_later'),
              disabled: isWaiting,
              onPress: this.onSignLater,
            },
          !isSignable &&
            !(maySign && isActive) && {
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
          isAside: true,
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
        questions: readonly ChartQuestion[],
        document: HealthDocument | undefined,
        disabled: boolean,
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
              viewOnly: this.props.viewOnly,
              disabled,
              validate: null,
              onTemplateSelected: this.onTemplateSelected,
              onEditTemplate: this.onEditTemplate,
              onTextChange: this.onEditChartText,
              onFocus: this.onFieldFocus,
            },
          };
        });
      }

      private renderProblem(): ReactNode {
        const { healthRecord, loadFailure, editFailure } = this.getState();
        if (editFailure || healthRecord?.hasFailedWrite) {
          const message = editFailure
            ? `${this.langTerm('notes_refused')} ${editFailure}`
            : this.describeFailedWrite(healthRecord);
          return <LoadFailure message={message} onRetry={this.onSaveNow} />;
        }
        return loadFailure && <LoadFailure message={loadFailure} onRetry={this.onRetryLoad} />;
      }

      private renderComplaint(): ReactNode {
        const stored = readComplaint(this.getDocument());
        const isStored = this.typedComplaint?.trim() === stored.trim();
        return (
          <TextField
            field="chiefComplaint"
            testID="cheifComplaint"
            wrapperStyle={this.style('complaint')}
            caption={this.langTerm('chief_complaint')}
            value={isStored ? this.typedComplaint : stored}
            viewOnly={this.props.viewOnly}
            disabled={this.isLocked()}
            autoExpand
            canClear={false}
            onFocus={this.onFieldFocus}
            onChange={this.onChangeComplaint}
            onBlur={this.shareComplaint}
          />
        );
      }

      private renderChart(): ReactNode {
        const { showChiefComplaint } = this.props;
        const questions = this.memoize(readChartQuestions, this.getState('chartQuestions'));
        const fields = this.memoizeWithCacheID('fields', this.buildFields, [
          questions,
          this.getDocument(),
          this.isLocked(),
        ]);
        return (
          <>
            {showChiefComplaint !== false && this.renderComplaint()}
            {fields.length > 0 && <DynamicFieldList fields={fields} noOptional />}
            {this.renderAddenda()}
            {this._renderButtons()}
          </>
        );
      }

      private renderTemplate(question: ChartQuestion | null, templateID: ID): ReactNode {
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
  { parent: AddendumLayer, mixins: [Triggers] },
);
