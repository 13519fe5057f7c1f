/*
 * Builds the form for one chart template, filled with the answers of the note that was there when
 * it opened, and hands the finished text and responses to `onSave`. The answers kept at the
 * opening are paired with the template's questions to make the field definitions; what is typed
 * afterwards stays with the field list and is read through the form reference on saving. Saving
 * and removing both run as actions, so the waiting state that they set disables the fields and
 * their buttons. A signature field also puts the typed name into the state, from which the preview
 * below the list is drawn.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { pairAnswers } from '#/core/domain/questions';
import type { ChartTemplate } from '#/core/records/practice';
import { get } from '#/core/utils/records';
import { validatorFunction } from '#/core/validation/validator-registry';
import type { Validator } from '#/core/validation/validators';
import { DynamicFieldList } from '#/ui/fields/dynamic-field-list/dynamic-field-list';
import type { FieldDefinition } from '#/ui/fields/dynamic-field-list/question-types';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { VerbiageView } from '#/ui/toolkit/text/verbiage-view/verbiage-view';
import { type ChartEntry, readResponses, type TemplateResponse } from '../chart-document';
import { buildSignaturePreview } from './signature-preview';
import {
  fillTemplate,
  isSignatureOf,
  nameAnswers,
  readStoredAnswer,
  readTemplateFields,
  type TemplateField,
} from './template-answers';
import { templateFormStyles } from './template-form-styles';

export interface TemplateFormProps extends BaseProps {
  /** None when the practice has withdrawn the template that the note was made with. */
  template?: ChartTemplate;
  /** The question's present note. Read when the form opens. */
  entry?: ChartEntry;
  /** Writes the note. The form stays, with its answers, while that runs and when it fails. */
  onSave(note: { text: string; responses: TemplateResponse[] }): Promise<unknown>;
  onRemove(): Promise<unknown>;
  onClose(): unknown;
}

/** A practice's careless specification must not keep the form from being saved. */
function readSpecification(specification: string | null | undefined): string | null {
  // Only a specification that was never given makes an answer required. Null and an empty text
  // skip the check below and are returned as they are.
  if (specification === undefined) return 'required';
  try {
    // Called only to see whether it throws: the function that it builds is dropped, and the text
    // itself is returned for the field list to use. A text that can't be built ends in the catch
    // and counts as "required".
    if (specification) validatorFunction(specification);
    return specification;
  } catch {
    return 'required';
  }
}

/**
 * Takes the first of these that is neither null nor undefined, so an empty text or `false` as
 * output still counts. An option `{ label: 'Yes', value: 'y' }` gives "y", and one with none of
 * the three stands for itself.
 */
const getOptionOutput = (option: unknown): unknown =>
  get(option, 'output') ?? get(option, 'value') ?? get(option, 'label') ?? option;

/** A form template of a chart question: its answers make the note. */
export const TemplateForm = componentFactory(
  'TemplateForm',
  ({ Parent }) =>
    class TemplateForm extends Parent {
      declare readonly props: TemplateFormProps;
      override styleSheet = templateFormStyles;
      /**
       * Set once in `construct` and not changed by typing or saving, which is why `renderForm` can
       * cache the fields by the template alone.
       */
      private answers: TemplateResponse[] = [];

      /** The note may be loaded anew while the form is open, which must not replace what was filled in. */
      override construct(): void {
        super.construct();
        this.answers = readResponses(this.props.entry);
      }

      /**
       * The typed signature is carried over from the present state, with null before anything was
       * typed, while the user is selected from the store at each resolve.
       */
      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          ...this.getState<{ eSignatureName: string | null }>({ eSignatureName: null }),
          currentUser: args.selectors.getCurrentUser(args.state),
        };
      }

      /**
       * Shared by the saved note and the signature preview, so that an unanswered place reads the
       * same in both.
       */
      private getMissingText(): string {
        return `(${this.langTerm('provider_no_response_given').toLowerCase()})`;
      }

      /**
       * Works as a field validator: undefined means that the signature is accepted, an object
       * describes the error. The expected name is first and last name with one space between them,
       * and a missing part counts as empty.
       */
      checkSignature(typed: unknown): ReturnType<Validator> {
        const { first_name, last_name } = this.getState('currentUser') ?? {};
        const name = `${first_name ?? ''} ${last_name ?? ''}`;
        if (isSignatureOf(name, typed)) return undefined;
        const message = this.langTerm('signature_must_match_current_users_name', { name });
        return { type: 'error', message, isPrivate: true };
      }

      /**
       * Keeps the name in the state only for the preview; the saved value comes from the form
       * data.
       */
      onSignatureChange(typed: string | null): void {
        this.setState({ eSignatureName: typed });
      }

      private toDefinition(field: TemplateField, name: string | undefined, answer?: TemplateResponse): FieldDefinition {
        const { kind, config } = field;
        // Keyed by the kind of field. A kind that isn't listed finds undefined here, and spreading
        // that adds no props.
        const own: Record<string, object> = {
          options: { valueField: getOptionOutput },
          esignature: { validate: this.checkSignature, onValueChange: this.onSignatureChange, name: '' },
          boolean: { yesCaption: config.yes_label, noCaption: config.no_label },
        };
        // The props of the kind are spread last, so for a signature `checkSignature` replaces the
        // validator that the template specifies. A field without an earlier answer is read with an
        // empty list.
        return {
          kind,
          name,
          label: config.label,
          options: config.options,
          value: readStoredAnswer(field, answer ? [answer] : []),
          props: { validate: readSpecification(config.validate), ...own[kind] },
        };
      }

      /**
       * Fields, names and paired answers are matched by index alone. Filtering or sorting one of
       * the three lists without the others would put an answer under the wrong question.
       */
      getFields(template: ChartTemplate): FieldDefinition[] {
        const fields = readTemplateFields(template);
        const names = nameAnswers(fields);
        const { own } = pairAnswers(
          fields.map(({ config }) => config),
          this.answers,
        );
        return fields.map((field, index) => this.toDefinition(field, names[index], own[index]));
      }

      /**
       * Waits for the write, so that the action lasts as long as it does and fails when it fails.
       */
      async saveNoteAction(template: ChartTemplate, answers: object): Promise<void> {
        await this.props.onSave(fillTemplate(template, answers, { missing: this.getMissingText() }));
      }

      async onSaveConfirmDialog(): Promise<void> {
        const { template } = this.props;
        // The form data are an argument and so are awaited before the action starts; if reading
        // them fails, nothing is saved.
        if (template) await this.runAction('saveNote', template, await this.getFormData());
      }

      async removeNoteAction(): Promise<void> {
        await this.props.onRemove();
      }

      onRemoveDialog(): void {
        this.showConfirmModal({
          title: this.langTerm('delete_robust_template'),
          message: this.langTerm('you_want_remove_template'),
          // Nothing is removed before the user confirms. The action runs inside `runHandler`
          // because the modal, not a button of this form, calls it.
          onConfirm: () => this.runHandler(() => this.runAction('removeNote')),
        });
      }

      /**
       * Shows the first signature field's output with the name typed so far, or nothing if the
       * template has no such field. The three listed values are all that the preview is built
       * from, so a further input has to join the list.
       */
      private renderSignature(template: ChartTemplate): ReactNode {
        const signed = readTemplateFields(template).find(({ kind }) => kind === 'esignature');
        if (!signed) return null;
        const preview = this.memoizeWithCacheID('signature', buildSignaturePreview, [
          signed.config.output,
          this.getState('eSignatureName'),
          this.getMissingText(),
        ]);
        return (
          <View style={this.style('signatureContainer')}>
            <VerbiageView {...preview} scrollEnabled={false} autoHeight />
          </View>
        );
      }

      /**
       * Caching the definitions keeps the list from getting new ones at each keystroke in the
       * signature, which changes the state and renders again.
       */
      private renderForm(template: ChartTemplate): ReactNode {
        return (
          <>
            <DynamicFieldList
              fields={this.memoize(this.getFields, template)}
              formRef={this.setFormReference}
              disabled={this.isWaiting()}
              about={template.id}
              noOptional
            />
            {this.renderSignature(template)}
          </>
        );
      }

      /**
       * Removal depends on the note and saving on the template, so a note whose template is gone
       * can still be deleted. "Cancel" stays enabled while an action runs.
       */
      override render(): ReactNode {
        const { template, entry, onClose } = this.props;
        const isWaiting = this.isWaiting();
        return (
          <View testID="chartTemplate">
            {template ? (
              this.renderForm(template)
            ) : (
              <AdvancedText role="alert" style={this.style('goneText')}>
                {this.langTerm('chart_template_is_gone')}
              </AdvancedText>
            )}
            <NavigationButtons vertical>
              {entry?.generated_from_dynamic_template_id != null && (
                <Button
                  theme="white"
                  eventID="removeChartTemplate"
                  testID="deleteChartTemplate"
                  caption={this.langTerm('delete')}
                  disabled={isWaiting}
                  onPress={this.onRemoveDialog}
                />
              )}
              {template && (
                <Button
                  eventID="saveChartTemplate"
                  testID="saveChartTemplate"
                  caption={this.langTerm('save')}
                  disabled={isWaiting}
                  waiting={isWaiting}
                  onPress={this.onSaveConfirmDialog}
                />
              )}
              <Button
                type="link"
                eventID="cancelChartTemplate"
                testID="cancelChartTemplate"
                caption={this.langTerm('cancel')}
                onPress={onClose}
              />
            </NavigationButtons>
          </View>
        );
      }
    },
);
