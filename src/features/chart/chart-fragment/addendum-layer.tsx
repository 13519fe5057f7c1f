import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { followChange } from '#/store/follow-change';
import { Form } from '#/ui/fields/form/form';
import { TextField } from '#/ui/fields/text/text-field';
import { ButtonsHelper } from '#/ui/toolkit/buttons/buttons-helper';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { type AddendumNote, readAddenda, withAddendum } from '../chart-document';
import { chartFragmentStyles } from './chart-fragment-styles';
import { NoticesLayer } from './notices-layer';

/** The third layer of `ChartFragment`: what is added to the notes after the chart was closed. */
export const AddendumLayer = componentFactory(
  'ChartAddendumLayer',
  ({ Parent }) =>
    class AddendumLayer extends Parent {
      override styleSheet = chartFragmentStyles;
      /** Kept after a failed save, which may have reached the vault all the same: the next one must not add another. */
      private addendum: AddendumNote | undefined;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState({ addendumMode: false }) };
      }

      toggleAddendumMode(): void {
        this.setState(({ addendumMode }) => ({ addendumMode: !addendumMode }));
      }

      async saveAddendumAction(text: string): Promise<void> {
        const { visit, healthRecord } = this.getState();
        if (this.addendum?.text !== text) {
          this.addendum = { visit_id: visit?.id, posted_at: new Date().toISOString(), text };
        }
        const change = withAddendum(this.addendum);
        await followChange(this, { subject: `addendum to visit ${visit?.id}`, visit }, () =>
          this.updateHealthDocument(healthRecord, change),
        );
        this.addendum = undefined;
      }

      async onSaveAddendum(): Promise<void> {
        const { addendum } = await this.getFormData<{ addendum: string }>(true, 'addendumForm');
        await this.runNamedAction('saveAddendum', addendum);
        this.setState({ addendumMode: false });
      }

      renderAddenda(): ReactNode {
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

      renderAddendumMode(): ReactNode {
        return (
          <>
            <Form
              ref={this.captureReference('addendumForm')}
              style={this.style('addendumField')}
              disabled={this.isWaiting('saveAddendum')}
            >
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
    },
  { parent: NoticesLayer, mixins: [ButtonsHelper] },
);
