/*
 * Renders a text input with a popup that lists the users found, or a form for a new patient.
 * Opening the popup or a pause in the typing starts a `UserSearch`; `load` puts it into the state,
 * has `continueSearch` fetch a page and stores the outcome if that same object is still the
 * current search. Scrolling near the end and retrying continue from the search in the state.
 * Choosing a row or creating a patient ends in `onSelectUser`, which closes the popup before it
 * sets the value.
 */
import type { ReactNode } from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, ScrollView, View, type ViewProps } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { isSameID } from '#/core/domain/ids';
import { isProviderUser } from '#/core/domain/roles';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import type { StyleValue } from '#/framework/theme/style';
import { inputFocus } from '#/phone/screen/input-focus';
import { OptionListLayer } from '#/ui/fields/select-box/option-list-layer';
import { TextField } from '#/ui/fields/text/text-field';
import type { TextFieldProps } from '#/ui/fields/text/text-field-props';
import { NEW_PATIENT } from '#/ui/people/patient-filing';
import { PatientRow } from '#/ui/people/patient-row/patient-row';
import { type ProviderInformation, ProviderRow } from '#/ui/people/provider-row/provider-row';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { KEEPS_FOCUS } from '#/ui/toolkit/buttons/touchable/touchable';
import { LoadFailure } from '#/ui/toolkit/lists/load-failure/load-failure';
import { MessageRow } from '#/ui/toolkit/lists/message-row/message-row';
import { isNearEnd } from '#/ui/toolkit/lists/near-end';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { NAME_LINES } from '#/ui/toolkit/text/advanced-text/name-lines';
import { NewPatientForm, type NewPatientHandler } from './new-patient-form';
import { selectUserFieldStyles } from './select-user-styles';
import { continueSearch, type UserQuery, type UserSearch } from './user-search';

/**
 * Counted from the last change of the text, since each change restarts the delay.
 */
const TYPING_PAUSE_MS = 500;
/** Long enough for a press inside the list, or for the focus to come back. */
const BLUR_PAUSE_MS = 250;
/**
 * Names under which the two delays are kept, so that one can be cleared while the other runs on.
 */
const SEARCH = 'search';
const CLOSING = 'closing';

/**
 * What a row is rendered from, be it a built-in one or one supplied through the props. `canSelect`
 * is for display: `onSelect` checks again and merely closes the popup for somebody who cannot be
 * chosen.
 */
export interface UserRowArgs {
  user: UserRecord;
  index: number;
  /** Whether a choice of that provider is taken. */
  canSelect: boolean;
  onSelect: () => unknown;
}

export interface SelectUserFieldProps extends TextFieldProps<UserRecord | null> {
  mode: 'patients' | 'providers';
  /** For providers: those who offer a visit type, or all of the practice. */
  source: 'visitType' | 'practice';
  /** The current ones unless given. */
  visitTypeID?: ID | null;
  /**
   * Falls back to the current practice when null as well as when left out.
   */
  practiceID?: ID | null;
  /** How a search is sorted. */
  orderBy: string;
  /**
   * Also the step from page to page: with 20, the offsets asked for are 0, 20, 40.
   */
  pageSize: number;
  /**
   * Matters only where providers are listed by visit type: the request then leaves out those
   * already loaded.
   */
  reloadUsers?: boolean;
  /**
   * Has an effect only on the search by visit type.
   */
  loadUnavailables?: boolean;
  /** Lets a provider be chosen with whom nothing can be scheduled. */
  selectUnschedulableProviders?: boolean;
  /**
   * Concerns the built-in provider row; `renderProviderRow` replaces that row altogether.
   */
  hideProviderAvailability?: boolean;
  /** Not offered. */
  excludedUserID?: ID | null;
  /**
   * Without it, leaving the field keeps the popup open.
   */
  hidePopupOnBlur?: boolean;
  /** With it, patients can be created in place. It tells of its own failure. */
  onNewUser?: NewPatientHandler;
  /**
   * Offered only where `onNewUser` is not given, as the footer has room for one of the two.
   */
  onNewDependent?: () => unknown;
  /** Each text that is searched for. */
  onTextChange?: (text: string, userInitiated: true) => unknown;
  /**
   * Stands in an empty list once a search has been answered, neither while loading nor after a
   * failure.
   */
  emptyMessage?: string | (() => ReactNode);
  /**
   * Which of the two renderers is used depends on the role of each user, not on `mode`.
   */
  renderPatientRow?: (row: UserRowArgs) => ReactNode;
  renderProviderRow?: (row: UserRowArgs) => ReactNode;
  popupStyle?: StyleValue;
}

interface PickerState {
  /**
   * Compared by identity to tell whether an answer is still wanted, so it is replaced and never
   * changed in place.
   */
  search: UserSearch;
  /** What stands in the input while somebody is looked for; else it names the chosen one. */
  typed: string | null;
  /**
   * The form takes the place of the list, and while it is visible the list is not refreshed.
   */
  formVisible: boolean;
}

/**
 * Gives a new object even for the same text, so that a repeated search overtakes the one before
 * it.
 */
const startSearch = (text = '', former?: UserSearch['former']): UserSearch => ({
  text,
  users: [],
  former,
  status: 'loading',
  offset: 0,
});

/**
 * Picks one patient or provider, whom the server is searched for while the person types. As soon as the text changes,
 * nobody is chosen: the field never names another person than the one it holds.
 */
export const SelectUserField = componentFactory(
  'SelectUserField',
  ({ Parent }) =>
    class SelectUserField extends Parent {
      /**
       * `declare` narrows the type without creating a field, which could otherwise hide the
       * inherited props.
       */
      declare readonly props: SelectUserFieldProps;
      static defaultProps = {
        mode: 'patients',
        source: 'visitType',
        orderBy: 'name',
        pageSize: 20,
      } satisfies Partial<SelectUserFieldProps>;
      override styleSheet = selectUserFieldStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          ...this.getState<PickerState>({ search: startSearch(), typed: null, formVisible: false }),
          currentVisitTypeID: selectors.getCurrentVisitTypeID(state),
          currentPracticeID: selectors.getCurrentPracticeID(state),
          isFilingPatient: selectors.isBeingWritten(state, NEW_PATIENT),
        };
      }

      /**
       * Acts on the step from true to false, the end of a filing. At the first update `wasFiling`
       * may be undefined, which does not count as an end.
       */
      onStateUpdated_isFilingPatient(isFiling: boolean, wasFiling: boolean | undefined): void {
        if (wasFiling && !isFiling) this.searchAnew();
      }

      /** Somebody may have been filed since the list was loaded. */
      private searchAnew(): void {
        // Skipped while the form covers the list; `onHideForm` makes up for it. Without typed text
        // the search falls back to the empty one, which lists the enrolled patients or the
        // providers.
        const { popupVisible, formVisible, typed } = this.getState();
        if (popupVisible && !formVisible) this.runHandler(() => this.refreshDataSource(typed?.trim()));
      }

      /**
       * Put together for each page, so a changed prop takes effect with the next load.
       * `offsetVisitType` needs both conditions, because `source` defaults to `visitType` for
       * patients too.
       */
      private getQuery(): UserQuery {
        const { mode, source, visitTypeID, practiceID, orderBy, pageSize, loadUnavailables, reloadUsers } = this.props;
        const { currentVisitTypeID, currentPracticeID } = this.getState();
        return {
          mode,
          offersVisitType: mode === 'providers' && source === 'visitType',
          visitTypeID: visitTypeID ?? currentVisitTypeID,
          practiceID: practiceID ?? currentPracticeID,
          orderBy,
          pageSize,
          unavailable: Boolean(loadUnavailables),
          reload: Boolean(reloadUsers),
        };
      }

      /** Loads the search's next page. An answer that a newer search has overtaken is dropped. */
      private async load(search: UserSearch): Promise<void> {
        // Comes before the request: it shows the loading row and makes this object the one that
        // the answer is checked against.
        this.setState({ search });
        const outcome = await continueSearch(this.getAPI(), this.getQuery(), search).catch(
          (error: unknown): UserSearch => {
            // Text, users and offset are kept, so a retry asks for the same page again. If page
            // two fails, the users of page one stay; if the first page fails, dropping `former`
            // empties the list and leaves the failure alone in it.
            return { ...search, former: undefined, status: 'failed', failure: this.getErrorMessage(error) };
          },
        );
        // A row that moves away during a press would lose it.
        inputFocus.afterPress(() => this.getState('search') === search && this.setState({ search: outcome }));
      }

      /**
       * Gives the former users as long as there are any on record, even an empty array, since the
       * default applies only to undefined. If Ann and Bob are listed when "bo" is searched for,
       * `users` is empty but both stay until the answer, which carries no `former`.
       */
      private getShownUsers(): readonly UserRecord[] {
        const { users, former = users } = this.getState('search');
        return former;
      }

      /** Begins the list anew. */
      refreshDataSource(text = ''): Promise<void> {
        // A search still waiting for the typing to pause would replace this one shortly after. The
        // users on the screen are handed on, not those of the last search: if that one is still
        // unanswered, its own `users` are empty.
        this.clearDelay(SEARCH);
        return this.load(startSearch(text, this.getShownUsers()));
      }

      /**
       * Serves the next page and the retry alike, as both go on from the offset in the state. The
       * copy is a new object and thereby the current search.
       */
      loadMore(): Promise<void> {
        return this.load({ ...this.getState('search'), status: 'loading', failure: undefined });
      }

      onListScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>): void {
        // `partial` means that more is to be had and nothing is loading. As `load` sets `loading`
        // first, further scroll events do not ask for the same page twice, and a failed page waits
        // for the retry button.
        if (this.getState('search').status === 'partial' && isNearEnd(nativeEvent)) this.runHandler(this.loadMore);
      }

      override togglePopup(visible = !this.getState('popupVisible'), event?: unknown): void {
        // Stands before the early return, so that a focus coming back to an open popup still
        // cancels its closing.
        this.clearDelay(CLOSING);
        // Focus and typing both ask for an open popup, often an open one already; going on would
        // reset the text and reload the list.
        if (visible === this.getState('popupVisible')) return;
        super.togglePopup(visible, event);
        // With `typed` at null the input names the chosen person again. Callers that set `typed`
        // must do so after this method, not before.
        this.setState({ formVisible: false, typed: null });
        this.clearDelay(SEARCH);
        // Each opening begins with an empty text and without former users, so the list starts with
        // the loading row.
        if (visible) this.runHandler(() => this.load(startSearch()));
      }

      onTextFocus(event?: unknown): false {
        this.togglePopup(true, event);
        return false;
      }

      onTextBlur(): false {
        this.onPartBlur();
        return false;
      }

      /** The form has text fields, which need the arrow keys themselves. */
      override getViewProps(): ViewProps {
        return this.getState('formVisible') ? {} : super.getViewProps();
      }

      /**
       * Spaces at the ends do not count: "bo " matches a search for "bo". While "bob" is typed and
       * the search is still for "bo", or former users are on the screen, the list is not current.
       */
      override isListCurrent(): boolean {
        const { typed, search } = this.getState();
        return !search.former && (typed ?? '').trim() === search.text;
      }

      override onPartBlur(): void {
        // The delay leaves time for `togglePopup` to cancel the closing when the focus returns.
        if (this.props.hidePopupOnBlur) this.delay(this.closeOnceLeft, BLUR_PAUSE_MS, CLOSING);
      }

      private closeOnceLeft(): void {
        // An open form is spared, since closing the popup would unmount it along with what has
        // been filled in.
        inputFocus.unlessInside(this.getView(), () => !this.getState('formVisible') && this.togglePopup(false));
      }

      onDisplayChange(typed: string | null, event?: unknown): void {
        const text = typed ?? '';
        // Must come first. If the popup was closed, opening it resets `typed` and clears the
        // pending search, both of which are set below.
        this.togglePopup(true, event);
        this.setState({ typed: text, formVisible: false });
        this.clearError();
        // Reports null once, at the first change after a choice, and not again for each further
        // letter.
        if (this.value()) this.value(null, { userInitiated: true, event });
        // Holds the text of this very change; a later change replaces the delay and its text.
        this.delay(() => this.applySearch(text.trim()), TYPING_PAUSE_MS, SEARCH);
      }

      private applySearch(text: string): Promise<void> {
        // Told after the pause and with the trimmed text. Refreshes and retries do not pass
        // through here and are not reported.
        this.props.onTextChange?.(text, true);
        return this.refreshDataSource(text);
      }

      onSelectUser(user: UserRecord): void {
        // Clears the typed text, so that the input can name the new choice, and drops a search
        // still waiting. The form calls this method too, so a created patient is not subject to
        // `isSelectable`.
        this.togglePopup(false);
        // If the blur schedules a closing, that finds the popup closed already and does nothing.
        this.getFieldReference()?.blur?.();
        // The list has found people whom the store may lack, and a provider is booked by settings of their own.
        void this.getStore().multiDispatchUpdate({ data: { preferences: user.preferences } });
        this.value(user, { userInitiated: true });
      }

      /**
       * Patients can be chosen in any case. A provider needs a truthy `schedulability`, unless the
       * prop waives it.
       */
      private isSelectable(user: UserRecord): boolean {
        const { mode, selectUnschedulableProviders } = this.props;
        return mode === 'patients' || Boolean(selectUnschedulableProviders || user.schedulability);
      }

      private onSelectItem(user: UserRecord): void {
        if (this.isSelectable(user)) this.onSelectUser(user);
        else this.togglePopup(false);
      }

      onShowForm(): void {
        this.setState({ formVisible: true });
      }

      onHideForm(): void {
        // Has to precede `searchAnew`, which does nothing while the form is visible. The focus
        // then returns to a popup that is already open, so it starts no second load.
        this.setState({ formVisible: false });
        this.searchAnew();
        this.getFieldReference()?.focus?.();
      }

      onAddDependent(): unknown {
        // Closes before the handler runs, so the popup does not stay open over whatever the
        // handler brings up.
        this.togglePopup(false);
        return this.props.onNewDependent?.();
      }

      private renderProviderInformation({ provider, providerName, specialty }: ProviderInformation): ReactNode {
        // Looks at the schedule alone: with `selectUnschedulableProviders` a provider can be
        // chosen and still reads as not available.
        const canSchedule = Boolean(provider.schedulability);
        return (
          <View style={this.style('information')}>
            <AdvancedText
              numberOfLines={NAME_LINES}
              style={this.style('providerName', !canSchedule && 'unavailableProvider')}
            >
              {providerName}
            </AdvancedText>
            {specialty ? (
              <AdvancedText numberOfLines={1} style={this.style('specialty')}>
                {specialty}
              </AdvancedText>
            ) : null}
            <AdvancedText style={this.style('availability', canSchedule ? 'available' : 'notAvailable')}>
              {this.langTerm(canSchedule ? 'available' : 'no_availability')}
            </AdvancedText>
          </View>
        );
      }

      renderProviderRow(row: UserRowArgs): ReactNode {
        // A renderer from the props gets the whole row, including `canSelect`. The built-in row
        // passes on just `onSelect`, which makes that check itself.
        if (this.props.renderProviderRow) return this.props.renderProviderRow(row);
        return (
          <ProviderRow
            index={row.index}
            provider={row.user}
            hideCopayAmount
            hidePracticeName
            renderInformation={this.props.hideProviderAvailability ? undefined : this.renderProviderInformation}
            onSelect={row.onSelect}
          />
        );
      }

      renderPatientRow(row: UserRowArgs): ReactNode {
        if (this.props.renderPatientRow) return this.props.renderPatientRow(row);
        return (
          <PatientRow
            index={row.index}
            patient={row.user}
            hideGenderAge
            hideEmailAddress={false}
            hideDOB={false}
            hideControls
            onSelect={row.onSelect}
          />
        );
      }

      renderItem(user: UserRecord, index: number): ReactNode {
        // The check runs at rendering for `canSelect` and again at the press. The id serves as the
        // key below; `continueSearch` leaves out users that earlier pages have brought.
        const row = { user, index, canSelect: this.isSelectable(user), onSelect: () => this.onSelectItem(user) };
        return (
          <View key={user.id} style={this.style('userRow')}>
            {isProviderUser(user) ? this.renderProviderRow(row) : this.renderPatientRow(row)}
          </View>
        );
      }

      renderEmptyMessage(): ReactNode {
        // The default replaces only undefined. What a function returns is rendered as it is,
        // without a message row around it.
        const { emptyMessage = this.langTerm('no_items_found') } = this.props;
        return typeof emptyMessage === 'function' ? emptyMessage() : <MessageRow message={emptyMessage} />;
      }

      /**
       * Stands below the rows, so loading or failing on a later page leaves the earlier users in
       * view. `isEmpty` is judged after the exclusion: a list whose one user is excluded counts as
       * empty.
       */
      private renderStatus(isEmpty: boolean): ReactNode {
        const { status, failure = '' } = this.getState('search');
        if (status === 'loading') return <MessageRow waiting />;
        if (status === 'failed') return <LoadFailure message={failure} onRetry={this.loadMore} />;
        return isEmpty && this.renderEmptyMessage();
      }

      /**
       * Without either handler there is no footer. If both are given, creating a patient wins.
       */
      private renderFooter(): ReactNode {
        const { onNewUser, onNewDependent } = this.props;
        if (!onNewUser && !onNewDependent) return null;
        return (
          <View style={this.style('footer')}>
            {onNewUser ? (
              <Button eventID="createPatient" caption={this.langTerm('create_patient')} onPress={this.onShowForm} />
            ) : (
              <Button
                type="link"
                testID="addDependent"
                leftIcon="provider-pools"
                caption={this.langTerm('add_dependent')}
                onPress={this.onAddDependent}
              />
            )}
          </View>
        );
      }

      private renderList(): ReactNode {
        const { excludedUserID } = this.props;
        // Left out at rendering and not in the search, so the paging is unaffected: a page of 20
        // with the excluded user in it shows 19 rows and the next offset is still 20.
        const users = this.getShownUsers().filter(({ id }) => !isSameID(id, excludedUserID));
        // `handled` lets a press reach a row while the keyboard is up, where it would otherwise
        // just dismiss the keyboard. The throttle of 100 ms limits how often the scroll position
        // is checked.
        return (
          <View {...KEEPS_FOCUS}>
            <ScrollView
              style={this.style('list')}
              nestedScrollEnabled
              keyboardShouldPersistTaps="handled"
              scrollEventThrottle={100}
              onScroll={this.onListScroll}
            >
              {users.map(this.renderItem)}
              {this.renderStatus(users.length === 0)}
            </ScrollView>
            {this.renderFooter()}
          </View>
        );
      }

      private renderPopup(): ReactNode {
        const { popupVisible, formVisible } = this.getState();
        const { onNewUser, popupStyle } = this.props;
        // A field that is disabled while open hides its popup, though `popupVisible` stays as it
        // was.
        if (!popupVisible || this.isFlagDisabled()) return null;
        return (
          <View style={this.style('popup', popupStyle)}>
            {formVisible && onNewUser ? (
              <NewPatientForm onCreate={onNewUser} onCreated={this.onSelectUser} onCancel={this.onHideForm} />
            ) : (
              this.renderList()
            )}
          </View>
        );
      }

      override render(): ReactNode {
        // Typed text goes before the name of the chosen user. An empty string counts as typed, so
        // an input that was cleared stays empty and does not fall back to the name.
        const { typed } = this.getState();
        return super.render(
          <>
            <TextField
              {...this.getInnerFieldProps()}
              ref={this.setFieldReference}
              name=""
              canClear={false}
              autoCorrect={false}
              value={typed ?? this.value<UserRecord>()?.full_name ?? ''}
              onFocus={this.onTextFocus}
              onBlur={this.onTextBlur}
              onChange={this.onDisplayChange}
              onSubmitEditing={() => false}
            />
            {this.renderPopup()}
          </>,
        );
      }
    },
  OptionListLayer,
);
