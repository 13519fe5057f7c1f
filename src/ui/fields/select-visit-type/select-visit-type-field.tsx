import { createRef, type ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import type { VisitTypeRecord } from '#/core/records/visit-type';
import type { InstanceOf } from '#/framework/component/types';
import type { StyleValue } from '#/framework/theme/style';
import { inputFocus } from '#/phone/screen/input-focus';
import { keyboard } from '#/phone/screen/keyboard';
import { OptionListLayer } from '#/ui/fields/select-box/option-list-layer';
import { TextField } from '#/ui/fields/text/text-field';
import type { TextFieldProps } from '#/ui/fields/text/text-field-props';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import type { LoadAnswer, LoadRequest } from '#/ui/toolkit/lists/data-source/data-source-types';
import { MessageRow } from '#/ui/toolkit/lists/message-row/message-row';
import { type MenuEntry, PopupMenu } from '#/ui/toolkit/overlays/popup-menu/popup-menu';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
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
  hidePopupOnBlur?: boolean;
  popupStyle?: StyleValue;
  renderVisitTypeRow?(row: VisitTypeRowArgs): ReactNode;
  /** Once the typing has paused; `onChange` tells only of a choice. */
  onTextChange?(text: string, userInitiated: true): unknown;
}

const toEntries = (visitTypes: VisitTypeRecord[], chosenID: ID | undefined): VisitTypeEntry[] =>
  visitTypes.map((visitType) => ({ id: visitType.id, selected: visitType.id === chosenID, visitType }));

/** Picks one of the practice's visit types from a menu that typing narrows. Its value is the record. */
export const SelectVisitTypeField = componentFactory(
  'SelectVisitTypeField',
  ({ Parent }) =>
    class SelectVisitTypeField extends Parent {
      declare readonly props: SelectVisitTypeFieldProps;
      override styleSheet = selectVisitTypeFieldStyles;
      private readonly menu = createRef<InstanceOf<typeof PopupMenu>>();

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

      async getVisitTypesAction(): Promise<VisitTypeRecord[]> {
        const { data } = await this.ombrixAPI('getVisitTypes', { userID: this.props.patient?.id });
        return data.visit_types;
      }

      /** The server answers with all visit types whatever is asked, so the search and the pages are made here. */
      async loadVisitTypes({ loadType, offset, limit }: LoadRequest<MenuEntry>): Promise<LoadAnswer<MenuEntry>> {
        if (loadType !== 'load') this.setState({ visitTypes: await this.waitOn('data', this.getVisitTypesAction) });
        const { visitTypes, searchTerm } = this.getState();
        const wanted = searchTerm.trim().toLowerCase();
        const found = visitTypes.filter(({ name }) => (name ?? '').toLowerCase().includes(wanted));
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
          this.clearDelay(SEARCH);
          this.setState({ typedText: null });
        }
        super.togglePopup(visible, event);
      }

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
        this.clearDelay(CLOSING);
        this.setState({ searchTerm: '' });
        this.runHandler(this.refreshDataSource);
        this.togglePopup(true, event);
        return false;
      }

      onTextChange(typed: string | null): void {
        const text = typed ?? '';
        this.setState({ typedText: text, popupVisible: true });
        this.delay(() => this.search(text), SEARCH_DELAY, SEARCH);
      }

      private search(searchTerm: string): Promise<void> {
        this.setState({ searchTerm });
        this.clearError();
        this.props.onTextChange?.(searchTerm, true);
        return this.refreshDataSource();
      }

      onTextBlur(event?: unknown): false {
        this.onPartBlur();
        this.defaultOnBlurHandler(event);
        return false;
      }

      override isListCurrent(): boolean {
        return (this.getState('typedText') ?? '') === this.getState('searchTerm') && !this.isWaiting('data');
      }

      override onPartBlur(): void {
        if (this.props.hidePopupOnBlur) this.delay(this.closeOnceLeft, CLOSING_DELAY, CLOSING);
      }

      private closeOnceLeft(): void {
        inputFocus.unlessInside(this.getView(), this.closePopup);
      }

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
