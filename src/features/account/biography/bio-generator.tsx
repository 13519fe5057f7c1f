import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { FormValues } from '#/component/forms';
import type { ResolveArgs } from '#/component/store-binding';
import { get } from '#/core/utils/records';
import { DynamicFieldList } from '#/ui/fields/dynamic-field-list/dynamic-field-list';
import type { TypedFieldDefinition } from '#/ui/fields/typed-field-definition';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { Pager, type PagerTab } from '#/ui/toolkit/layout/pager/pager';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { bioGeneratorStyles } from './bio-generator-styles';
import { type AnswerGroup, type BiographyAnswers, SECTIONS, type SectionID } from './biography-questions';
import { writeBiography } from './biography-text';

export interface BioGeneratorProps extends ComponentProps {
  /** Plain text. */
  onGenerate?: (text: string) => unknown;
}

/** A group of answers under a number of its own, which its fields' names carry. */
interface NumberedGroup {
  number: number;
  answers: AnswerGroup;
}

type Groups = Readonly<Record<SectionID, readonly NumberedGroup[]>>;

const FIRST_GROUP: readonly NumberedGroup[] = [{ number: 0, answers: {} }];
const NO_ANSWERS: Groups = {
  education: FIRST_GROUP,
  specialty: FIRST_GROUP,
  awards_and_recognition: FIRST_GROUP,
  hobbies: FIRST_GROUP,
};

const refuse = () => false;

const LAST_STEP = SECTIONS.length - 1;
const [FIRST_SECTION] = SECTIONS as [(typeof SECTIONS)[number]];

const fieldNameOf = (question: string, { number }: NumberedGroup) => (number === 0 ? question : `${question}${number}`);

/** Asks a provider step by step, and writes a first biography from the answers. */
export const BioGenerator = componentFactory(
  'BioGenerator',
  ({ Parent }) =>
    class BioGenerator extends Parent {
      declare readonly props: BioGeneratorProps;
      override styleSheet = bioGeneratorStyles;
      private lastNumber = 0;

      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          ...this.getState({ activeTab: 0, groups: NO_ANSWERS }),
          currentUser: args.selectors.getCurrentUser(args.state),
        };
      }

      private getSection() {
        return SECTIONS[this.getState('activeTab')] ?? FIRST_SECTION;
      }

      private setGroups(change: (groups: readonly NumberedGroup[]) => readonly NumberedGroup[]): void {
        const { id } = this.getSection();
        this.setState(({ groups }) => ({ groups: { ...groups, [id]: change(groups[id]) } }));
      }

      addField(): void {
        const number = ++this.lastNumber;
        this.setGroups((groups) => [...groups, { number, answers: {} }]);
      }

      removeField(number: number): void {
        this.setGroups((groups) => groups.filter((group) => group.number !== number));
      }

      private keepAnswers(values: FormValues): void {
        const { questions } = this.getSection();
        this.setGroups((groups) =>
          groups.map((group) => ({
            ...group,
            answers: Object.fromEntries(
              questions.map(([name]) => [name, get<string>(values, fieldNameOf(name, group)) || undefined]),
            ),
          })),
        );
      }

      previousTab(): void {
        this.keepAnswers(this.getFormData(false));
        this.setState(({ activeTab }) => ({ activeTab: activeTab - 1 }));
      }

      async nextTab(): Promise<void> {
        this.keepAnswers(await this.getFormData());
        if (this.getState('activeTab') < LAST_STEP) this.setState(({ activeTab }) => ({ activeTab: activeTab + 1 }));
        else await this.generateBio();
      }

      private getAnswers(): BiographyAnswers {
        const { groups } = this.getState();
        const answersOf = (section: SectionID) => groups[section].map(({ answers }) => answers);
        return {
          education: answersOf('education'),
          specialty: answersOf('specialty'),
          awards_and_recognition: answersOf('awards_and_recognition'),
          hobbies: answersOf('hobbies'),
        };
      }

      async generateBio(): Promise<void> {
        const { currentUser } = this.getState();
        const text = writeBiography(this.getAnswers(), currentUser ?? {}, this.getCurrentLocale());
        await this.callProvidedCallback('onGenerate', text);
      }

      private buildFields(section: SectionID, groups: readonly NumberedGroup[]): TypedFieldDefinition[] {
        const questions = SECTIONS.find(({ id }) => id === section)?.questions ?? [];
        return groups.flatMap((group) =>
          questions.map(([question, labelTerm]) => {
            const name = fieldNameOf(question, group);
            const ownSpecialty = name === 'specialty' ? this.getState('currentUser')?.specialty : undefined;
            return {
              name,
              labelTerm,
              kind: 'string' as const,
              required: false,
              value: group.answers[question] ?? ownSpecialty,
              props:
                group.number === 0
                  ? undefined
                  : {
                      icon: 'trash' as const,
                      iconLabel: this.langTerm('remove'),
                      onIconPress: () => this.removeField(group.number),
                    },
            };
          }),
        );
      }

      private renderMarker(step: number): ReactNode {
        const { activeTab } = this.getState();
        if (step < activeTab) return <Icon icon="round-check" style={this.style('finished')} />;
        const isActive = step === activeTab;
        return (
          <View style={this.style('marker', isActive && 'markerActive')}>
            <AdvancedText style={this.style('markerText', isActive && 'markerTextActive')}>{step + 1}</AdvancedText>
          </View>
        );
      }

      getTabs(): PagerTab[] {
        return SECTIONS.map(({ id, testID }, step) => ({
          testID,
          caption: this.langTerm(id),
          renderExtra: () => this.renderMarker(step),
        }));
      }

      renderPage(): ReactNode {
        const { id, repeats } = this.getSection();
        const { activeTab, groups } = this.getState();
        return (
          <>
            <DynamicFieldList
              key={id}
              noOptional
              externalCaption
              fields={this.memoize(this.buildFields, id, groups[id])}
              formRef={this.setFormReference}
            />
            {repeats && (
              <IconButton
                icon="plus-button"
                testID="addSection"
                caption={this.langTerm('add_another_section', { section: this.langTerm(id) })}
                containerStyle={this.style('add')}
                onPress={this.addField}
              />
            )}
            <NavigationButtons vertical>
              {activeTab > 0 && (
                <Button
                  theme="white"
                  testID="bioGeneratorBack"
                  caption={this.langTerm('back')}
                  onPress={this.previousTab}
                />
              )}
              <Button
                testID="bioGeneratorNext"
                caption={this.langTerm(activeTab === LAST_STEP ? 'generate_my_bio' : 'next')}
                onPress={this.nextTab}
              />
            </NavigationButtons>
          </>
        );
      }

      override render(): ReactNode {
        return (
          <Pager
            tabs={this.getTabs()}
            activeTab={this.getState('activeTab')}
            style={this.style('container', this.props.style)}
            // Only the buttons below lead on, since they take the answers along.
            onTabPress={refuse}
            renderPage={() => this.renderPage()}
          />
        );
      }
    },
);
