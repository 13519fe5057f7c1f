import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { FlowName } from '#/component/route-names';
import type { ResolveArgs } from '#/component/store-binding';
import { isProviderUser } from '#/core/domain/roles';
import type { HealthDocument } from '#/core/records/health-record';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import type { StyleValue } from '#/framework/theme/style';
import { TextField } from '#/ui/fields/text/text-field';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { Link } from '#/ui/toolkit/buttons/link/link';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { LoadFailure } from '#/ui/toolkit/lists/load-failure/load-failure';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import {
  applyChanges,
  findChanges,
  getSectionTime,
  type HistoryEntry,
  isAnswered,
  isSameEntry,
  type ListChanges,
  readList,
  readSection,
  toLabel,
} from '../health-lists';
import { SectionEditor } from '../section-editor';
import { SelectableItemsList } from '../selectable-items-list/selectable-items-list';
import { medicalChartFragmentStyles } from './medical-chart-fragment-styles';

export interface MedicalChartFragmentProps extends BaseProps {
  /** The patient; that of the current visit unless given. */
  user?: UserRecord | null;
  /** The list's key in the health history, such as "medications". */
  dataKey: string;
  /** What an entry is called, and several of them. */
  itemName: string;
  itemNamePlural: string;
  /** Starts with editing; a later change switches. */
  editMode?: boolean;
  /** Its "account" pages say "Update" and "Cancel" for "Next" and "Back". */
  currentFlow?: FlowName;
  saveButtonCaption?: string;
  buttonsContainerDirection: 'vertical' | 'horizontal';
  buttonsContainerStyle?: StyleValue;
  saveButtonStyle?: StyleValue;
  cancelButtonStyle?: StyleValue;
  onEditModeChange?: (editMode: boolean) => unknown;
  /** The list was changed and stored. */
  onUpdate?: () => unknown;
  /** Editing has ended with nothing left to store. */
  onNext?: () => unknown;
  onBack?: () => unknown;
}

interface ListState {
  editMode: boolean;
  /** The suggestions take the place of the entries. */
  isFullListShown: boolean;
  newItem: string;
  selectedItems: readonly HistoryEntry[];
  /** The list as last loaded or saved; nothing until then. */
  prevItems: readonly HistoryEntry[] | undefined;
  /** Somebody has filled the list, or has said that there is nothing to list. */
  isAnswered: boolean;
}

const NOT_LOADED = {
  isFullListShown: false,
  newItem: '',
  selectedItems: [],
  prevItems: undefined,
  isAnswered: false,
} satisfies Partial<ListState>;

const hasChanges = ({ added, removed }: ListChanges) => added.length + removed.length > 0;

/** One list of a patient's health history, to read and to edit. */
export const MedicalChartFragment = componentFactory(
  'MedicalChartFragment',
  ({ Parent }) =>
    class MedicalChartFragment extends Parent {
      declare readonly props: MedicalChartFragmentProps;
      static defaultProps = { buttonsContainerDirection: 'vertical' } satisfies Partial<MedicalChartFragmentProps>;
      override styleSheet = medicalChartFragmentStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const user = this.props.user ?? selectors.getCurrentVisitPatient(state);
        return {
          ...super.resolveState(args),
          ...this.getState<ListState>({ ...NOT_LOADED, editMode: this.props.editMode ?? false }),
          user,
          patientID: user?.id,
          availableItems: selectors.getPHHOptions(state, this.props.dataKey),
          isProvider: isProviderUser(selectors.getCurrentUser(state)),
        };
      }

      onPropUpdated_editMode(editMode: boolean | undefined, _old: unknown, initial: boolean): void {
        if (!initial) this.setState({ editMode: editMode ?? false });
      }

      onStateUpdated_editMode(editMode: boolean, _old: unknown, initial: boolean): void {
        if (!initial) this.callProvidedCallback('onEditModeChange', editMode);
      }

      /** What was typed for one patient must not reach the next. */
      onStateUpdated_patientID(_id: ID | undefined): void {
        this.setState(NOT_LOADED);
        void this.loadHealthRecord();
      }

      override getPatient(): UserRecord | null | undefined {
        return this.getState('user');
      }

      override hasChanges(): boolean {
        return this.isSaving() || this.getState('newItem') !== '' || hasChanges(this.compare());
      }

      override showStored(document: HealthDocument): void {
        const { dataKey } = this.props;
        const section = readSection(document, dataKey);
        const items = readList(section);
        this.setState({
          selectedItems: items,
          prevItems: items,
          isAnswered: isAnswered(section),
          updatedAt: getSectionTime(document, dataKey),
        });
      }

      /** What changed during a save would be gone after it. */
      private isSaving(): boolean {
        return this.isWaiting('transition');
      }

      addItem(entry: HistoryEntry): false {
        if (this.isSaving()) return false;
        const { selectedItems } = this.getState();
        const isListed = selectedItems.some((selected) => isSameEntry(selected, entry));
        if (!isListed) this.setState({ selectedItems: [entry, ...selectedItems] });
        return false;
      }

      /** A suggestion may be listed in other letters. */
      removeItem(label: string): false {
        if (this.isSaving()) return false;
        const { selectedItems } = this.getState();
        const others = selectedItems.filter((entry) => toLabel(entry) !== label);
        const isListed = others.length < selectedItems.length;
        const isOther = (entry: HistoryEntry) => toLabel(entry).toLowerCase() !== label.toLowerCase();
        this.setState({ selectedItems: isListed ? others : selectedItems.filter(isOther) });
        return false;
      }

      /** What is listed already stays in the field. */
      createItem(): void {
        const typed = this.getState('newItem').trim();
        if (!typed || this.getState('selectedItems').some((entry) => isSameEntry(entry, typed))) return;
        this.addItem(typed);
        this.setState({ newItem: '' });
      }

      onItemChange(text: string | null): void {
        this.setState({ newItem: text ?? '' });
      }

      toggleSuggestions(): void {
        this.setState(({ isFullListShown }) => ({ isFullListShown: !isFullListShown }));
      }

      onEdit(): void {
        this.setState({ editMode: true });
      }

      onCancel(): unknown {
        const { prevItems = [] } = this.getState();
        this.setState({ editMode: false, isFullListShown: false, newItem: '', selectedItems: prevItems });
        return this.callProvidedCallback('onBack');
      }

      compare(): ListChanges {
        const { prevItems = [], selectedItems } = this.getState();
        return findChanges(prevItems, selectedItems);
      }

      onNext(): Promise<void> {
        return this.endEditing(hasChanges(this.compare()));
      }

      private async endEditing(hasNews: boolean): Promise<void> {
        if (hasNews) {
          await this.runTransitionAction('saveList', this.getState('user'), this.compare());
          this.callProvidedCallback('onUpdate');
        }
        this.setState({ editMode: false, isFullListShown: false, newItem: '' });
        await this.callProvidedCallback('onNext');
      }

      async saveListAction(patient: UserRecord | undefined, changes: ListChanges): Promise<void> {
        const { dataKey } = this.props;
        const document = await this.saveHistory(patient, (newest) => ({
          [dataKey]: applyChanges(readSection(newest, dataKey), changes),
        }));
        if (this.getState('user')?.id === patient?.id) this.showStored(document);
      }

      /** An entry that was typed but not added counts too. */
      confirmSave(): unknown {
        this.createItem();
        const changes = this.compare();
        const { isProvider, selectedItems, isAnswered: isKnown } = this.getState();
        if (!isProvider && !isKnown && selectedItems.length === 0) return this.askWhetherNothing();
        if (!isProvider || !hasChanges(changes)) return this.onNext();
        return this.confirmListChanges(this.props.itemNamePlural, changes, this.onNext);
      }

      /** Left empty, the list would read as if nobody had asked. */
      private askWhetherNothing(): void {
        this.showConfirmModal({
          title: this.props.itemNamePlural,
          message: this.langTerm('nothing_listed_question'),
          onConfirm: () => this.runHandler(() => this.endEditing(true)),
        });
      }

      private getHeaderTitle(): string {
        const count = this.getState('selectedItems').length;
        const { itemName, itemNamePlural } = this.props;
        if (count === 0 && !this.getState('isAnswered')) {
          return this.langTerm('list_not_answered', { items: itemNamePlural }).toUpperCase();
        }
        const items = (count === 1 ? itemName : itemNamePlural).toUpperCase();
        return this.langTerm('number_of_items', { count, items });
      }

      private renderEntryField(): ReactNode {
        const { newItem, isFullListShown } = this.getState();
        return (
          <>
            <TextField
              field="newItem"
              testID="listInput"
              caption={this.langTerm('type_insert_x_here', { itemName: this.props.itemName })}
              value={newItem}
              disabled={this.isSaving()}
              canClear={false}
              icon={newItem ? 'plus-button' : null}
              iconStyle={this.style('addIcon')}
              iconLabel={this.langTerm('add')}
              onIconPress={this.createItem}
              onChange={this.onItemChange}
              // The keyboard stays for the next entry, and goes when there is none.
              onSubmitEditing={newItem.trim() ? this.submitWith(this.createItem) : undefined}
            />
            <Link
              testID="toggleSuggestions"
              caption={this.langTerm(isFullListShown ? 'hide_suggestions' : 'show_suggestions')}
              style={this.style('suggestionsLink')}
              onPress={this.toggleSuggestions}
            />
          </>
        );
      }

      private renderList(): ReactNode {
        const { editMode, isFullListShown, availableItems, selectedItems } = this.getState();
        return (
          <SelectableItemsList
            data={isFullListShown ? this.memoize(readList, availableItems) : selectedItems}
            selection={selectedItems}
            allowSelection={editMode}
            itemIcon={editMode ? undefined : 'round'}
            defaultHeaderTitle={this.getHeaderTitle()}
            onItemAdd={this.addItem}
            onItemRemove={this.removeItem}
          />
        );
      }

      private renderEditButtons(): ReactNode {
        const { currentFlow, saveButtonCaption, saveButtonStyle, cancelButtonStyle } = this.props;
        const isSaving = this.isSaving();
        const isAccount = currentFlow === 'account';
        return [
          <Button
            key="save"
            eventID="updateMedicalRecords"
            testID="saveChanges"
            caption={saveButtonCaption ?? this.langTerm(isAccount ? 'update' : 'next')}
            style={this.style('saveButton', saveButtonStyle)}
            waiting={isSaving}
            disabled={isSaving}
            onPress={this.confirmSave}
          />,
          <Button
            key="cancel"
            type="link"
            eventID="cancelEditingMedicalRecords"
            testID="cancelChanges"
            caption={this.langTerm(isAccount ? 'cancel' : 'back')}
            style={this.style('cancelButton', cancelButtonStyle)}
            disabled={isSaving}
            onPress={this.onCancel}
          />,
        ];
      }

      private renderContent(): ReactNode {
        const { editMode, updatedAt } = this.getState();
        const { buttonsContainerDirection, buttonsContainerStyle } = this.props;
        return (
          <>
            {editMode && this.renderEntryField()}
            {this.renderList()}
            <NavigationButtons
              vertical={buttonsContainerDirection === 'vertical'}
              style={this.style('buttonsContainer', buttonsContainerStyle)}
            >
              {editMode ? (
                this.renderEditButtons()
              ) : (
                <Button
                  eventID="editMedicalRecord"
                  testID="editMedicalRecord"
                  caption={this.langTerm('edit')}
                  onPress={this.onEdit}
                />
              )}
            </NavigationButtons>
            {!editMode && updatedAt !== undefined && (
              <AdvancedText style={this.style('updatedAtText')}>{this.describeUpdate(updatedAt)}</AdvancedText>
            )}
          </>
        );
      }

      override render(): ReactNode {
        const { prevItems, loadFailure } = this.getState();
        return (
          <View style={this.style('container', this.props.style)} testID={this.props.testID}>
            {loadFailure ? (
              <LoadFailure alone message={loadFailure} onRetry={this.loadHealthRecord} />
            ) : prevItems ? (
              this.renderContent()
            ) : (
              <LoadingSpinner size="large" containerStyle={this.style('spinner')} />
            )}
          </View>
        );
      }
    },
  { mixins: [SectionEditor] },
);
