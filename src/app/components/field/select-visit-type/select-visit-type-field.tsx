/*
 * Shows a text input with the chosen record's name and, while the popup is open, a menu of
 * matching records. Focus clears the search and opens the menu; typing shows at once but is
 * searched for only after a pause, when the term goes into state and the menu is told to refresh.
 * The menu then calls `loadVisitTypes`, which filters and slices the list here. A choice is
 * written through `value`, while closing drops unfinished text.
 */
import { createRef, type ReactNode } from 'react';
import { AdvancedText } from '#/app/components/advanced-text/advanced-text';
import { OptionListLayer } from '#/app/components/field/select-box/option-list-layer';
import { TextField } from '#/app/components/field/text/text-field';
import type { TextFieldProps } from '#/app/components/field/text/text-field-props';
import { LoadingSpinner } from '#/app/components/loading-spinner/loading-spinner';
import { MessageRow } from '#/app/components/message-row/message-row';
import { type MenuEntry, PopupMenu } from '#/app/components/popup-menu/popup-menu';
import { componentFactory } from '#/core/component/component-factory';
import type { ResolveArgs } from '#/core/component/store-binding';
import type { InstanceOf } from '#/framework/component/types';
import type { StyleValue } from '#/framework/theme/style';
import type { LoadAnswer, LoadRequest } from '#/mixins/data-source/data-source-types';
import { keyboard } from '#/phone/keyboard';
import type { ID } from '#/store/records/id';
import type { UserRecord } from '#/store/records/user';
import type { VisitTypeRecord } from '#/store/records/visit-type';
import { selectVisitTypeFieldStyles } from './select-visit-type-styles';

const SEARCH = 'search';
const SEARCH_DELAY = 500;
const CLOSING = 'closing';
const CLOSING_DELAY = 250;

interface VisitTypeEntry extends MenuEntry {
  visitType: VisitTypeRecord;
}

export interface VisitTypeRowArgs {
  visitType: VisitTypeRecord;
  index: number;
  onSelectVisitType(choice: { visitType: VisitTypeRecord }): void;
}

export interface SelectVisitTypeFieldProps extends TextFieldProps<VisitTypeRecord | null> {
  /** For whom the visit types are listed. */
  patient?: UserRecord | null;
  pageSize?: number;
  emptyMessage?: string | (() => ReactNode);
  /**
   * Also keeps the keyboard up on opening, since dismissing it would blur the input and so close
   * the menu again.
   */
  hidePopupOnBlur?: boolean;
  popupStyle?: StyleValue;
  renderVisitTypeRow?(row: VisitTypeRowArgs): ReactNode;
  /** Once the typing has paused; `onChange` tells only of a choice. */
  onTextChange?(text: string, userInitiated: true): unknown;
}

/**
 * Stands outside the class so that `memoize` is given the same function on each render. The record
 * rides along on its entry, so a click can hand it back whole.
 */
const toEntries = (visitTypes: VisitTypeRecord[], chosenID: ID | undefined): VisitTypeEntry[] =>
  visitTypes.map((visitType) => ({ id: visitType.id, selected: visitType.id === chosenID, visitType }));

/** Picks one of the practice's visit types from a menu that typing narrows. Its value is the record. */
export const SelectVisitTypeField = componentFactory(
  'SelectVisitTypeField',
  ({ Parent }) =>
    class SelectVisitTypeField extends Parent {
      declare readonly props: SelectVisitTypeFieldProps;
      override styleSheet = selectVisitTypeFieldStyles;
      /**
       * Filled only while the popup is rendered, so a refresh with the menu closed does nothing.
       */
      private readonly menu = createRef<InstanceOf<typeof PopupMenu>>();

      /**
       * `typedText` is null while nothing is being edited, and the input then shows the chosen
       * name. An empty string means that the person has cleared the input.
       */
      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          ...this.getState<{ searchTerm: string; typedText: string | null; visitTypes: VisitTypeRecord[] }>({
            searchTerm: '',
            typedText: null,
            visitTypes: [],
          }),
        };
      }

      /**
       * Reached as `runDataAction('getVisitTypes')`, the name without its `Action` ending, so the
       * two must be renamed together.
       */
      async getVisitTypesAction(): Promise<VisitTypeRecord[]> {
        const { data } = await this.ombrixAPI('getVisitTypes', { userID: this.props.patient?.id });
        return data.visit_types;
      }

      /** The server answers with all visit types whatever is asked, so the search and the pages are made here. */
      async loadVisitTypes({ loadType, offset, limit }: LoadRequest<MenuEntry>): Promise<LoadAnswer<MenuEntry>> {
        // A plain 'load' pages through the list already in state, while other load types fetch it
        // anew. The state must therefore be read after this await.
        if (loadType !== 'load') this.setState({ visitTypes: await this.runDataAction('getVisitTypes') });
        const { visitTypes, searchTerm } = this.getState();
        const wanted = searchTerm.trim().toLowerCase();
        // A record without a name matches only an empty search.
        const found = visitTypes.filter(({ name }) => (name ?? '').toLowerCase().includes(wanted));
        // With 30 types of which 12 match, offset 10 and limit 10 give the last 2 items, a `total`
        // of 30 and a `totalInSet` of 12.
        return { items: found.slice(offset, offset + limit), total: visitTypes.length, totalInSet: found.length };
      }

      async refreshDataSource(): Promise<void> {
        await this.menu.current?.dataSourceLoadItems({ loadType: 'refresh', awaitingState: 'data' });
      }

      /** Text that led to no choice goes with the menu, so that the field never shows another type than it holds. */
      override togglePopup(visible = !this.getState('popupVisible'), event?: unknown): void {
        // Only on opening, or no second tap could bring the keyboard up. It takes the focus along on a phone.
        if (visible && !this.getState('popupVisible') && !this.props.hidePopupOnBlur) keyboard.dismiss();
        if (!visible) {
          // A search still waiting would otherwise run after closing and report text that has just
          // been dropped.
          this.clearDelay(SEARCH);
          this.setState({ typedText: null });
        }
        super.togglePopup(visible, event);
      }

      /**
       * Custom rows are given this same method, so both kinds of row end in one write, marked as
       * the person's own.
       */
      onSelectVisitType({ visitType }: { visitType: VisitTypeRecord }): void {
        this.value(visitType, { userInitiated: true });
      }

      onSelectItem(_event: unknown, entry: VisitTypeEntry): void {
        this.onSelectVisitType(entry);
      }

      closePopup(): void {
        this.togglePopup(false);
      }

      onTextFocus(event?: unknown): false {
        // Coming back within 250 ms of a blur cancels the pending close, and the menu stays.
        this.clearDelay(CLOSING);
        this.setState({ searchTerm: '' });
        this.runHandler(this.refreshDataSource);
        this.togglePopup(true, event);
        return false;
      }

      onTextChange(typed: string | null): void {
        // Null becomes an empty string here, or clearing the input would bring the chosen name
        // straight back.
        const text = typed ?? '';
        // Opens the menu through state alone, because `togglePopup` could dismiss the keyboard in
        // the middle of a word.
        this.setState({ typedText: text, popupVisible: true });
        // Keys share one named delay: pressed at 0, 200 and 400 ms, they lead to a single search
        // at 900 ms.
        this.delay(() => this.search(text), SEARCH_DELAY, SEARCH);
      }

      private search(searchTerm: string): Promise<void> {
        // Stored before the refresh, because `loadVisitTypes` takes the term from state.
        this.setState({ searchTerm });
        this.clearError();
        this.props.onTextChange?.(searchTerm, true);
        return this.refreshDataSource();
      }

      onTextBlur(event?: unknown): false {
        // Closing at once could remove the menu before a press on one of its rows, which takes the
        // focus away, has landed.
        if (this.props.hidePopupOnBlur) this.delay(this.closePopup, CLOSING_DELAY, CLOSING);
        this.defaultOnBlurHandler(event);
        return false;
      }

      /**
       * The typed text is ignored: submitting reports the value already held, and closing then
       * discards the text.
       */
      onTextSubmit(_text: unknown, event?: unknown): false {
        this.onSubmitEditing(this.value(), event);
        this.closePopup();
        return false;
      }

      renderVisitTypeRow({ visitType }: VisitTypeEntry, index: number): ReactNode {
        const { renderVisitTypeRow } = this.props;
        if (renderVisitTypeRow)
          return renderVisitTypeRow({ visitType, index, onSelectVisitType: this.onSelectVisitType });
        return (
          <AdvancedText numberOfLines={1} style={this.style('visitTypeName', index === 0 && 'firstRow')}>
            {visitType.name}
          </AdvancedText>
        );
      }

      /**
       * A function draws its own message and a string gets a message row; an absent or empty one
       * shows nothing.
       */
      renderEmptyMessage(): ReactNode {
        const { emptyMessage } = this.props;
        if (typeof emptyMessage === 'function') return emptyMessage();
        return emptyMessage ? <MessageRow message={emptyMessage} /> : null;
      }

      renderLoading(): ReactNode {
        return <LoadingSpinner size="large" containerStyle={this.style('loading')} />;
      }

      override render(): ReactNode {
        const { popupVisible, typedText, visitTypes } = this.getState();
        const chosen = this.value<VisitTypeRecord | null>();
        return super.render(
          <>
            <TextField
              {...this.getInnerFieldProps()}
              ref={this.setFieldReference}
              name=""
              autoCorrect={false}
              canClear={false}
              value={typedText ?? chosen?.name ?? ''}
              onFocus={this.onTextFocus}
              onBlur={this.onTextBlur}
              onChange={this.onTextChange}
              onSubmitEditing={this.onTextSubmit}
            />
            {popupVisible && (
              <PopupMenu
                ref={this.menu}
                responsive
                items={this.memoize(toEntries, visitTypes, chosen?.id)}
                pageSize={this.props.pageSize}
                containerStyle={this.style('menu', this.props.popupStyle)}
                renderItem={this.renderVisitTypeRow}
                renderEmptyMessage={this.renderEmptyMessage}
                renderDataSourceLoading={this.renderLoading}
                onDataSourceLoadItems={this.loadVisitTypes}
                onItemClick={this.onSelectItem}
                onClose={this.closePopup}
              />
            )}
          </>,
        );
      }
    },
  OptionListLayer,
);
