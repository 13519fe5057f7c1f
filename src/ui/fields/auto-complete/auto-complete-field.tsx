import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { Latest } from '#/core/latest';
import { isRecord, sizeOf } from '#/core/utils/records';
import { toText } from '#/core/utils/text';
import type { FormatStep } from '#/core/validation/formatters';
import type { ValidatorOptions } from '#/core/validation/validators';
import type { InstanceOf } from '#/framework/component/types';
import type { StyleValue } from '#/framework/theme/style';
import { inputFocus } from '#/phone/screen/input-focus';
import type { FieldOptions, FormatOptions } from '#/ui/fields/field/field-props';
import type { FormattedOption } from '#/ui/fields/field/options-layer';
import { OptionListLayer } from '#/ui/fields/select-box/option-list-layer';
import { TextField } from '#/ui/fields/text/text-field';
import type { TextFieldProps } from '#/ui/fields/text/text-field-props';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { LoadFailure } from '#/ui/toolkit/lists/load-failure/load-failure';
import { autoCompleteFieldStyles } from './auto-complete-styles';

const SEARCH = 'search';
const OPENING = 'opening';
const OPENING_DELAY = 10;

type FoundOptions = FieldOptions | null | undefined;

export interface AutoCompleteFieldProps<Value = unknown> extends TextFieldProps<Value> {
  /** Gives the suggestions for the lower-cased text, in place of filtering `options`. The field shows a failure. */
  fetchOptions?(text: string): FoundOptions | PromiseLike<FoundOptions>;
  /** Whether an option of `options` suits the lower-cased text; else its caption must contain the text. */
  matcher?(option: FormattedOption, text: string): unknown;
  /** Offers the typed text itself as the last of the filtered options. */
  manualOption?: boolean;
  manualOptionFormatter?(text: string): unknown;
  maxOptions: number;
  /** 0 searches once at the start, and opens the list when the empty input gains the focus. */
  minSearchLength?: number;
  /** From the last keystroke to the search, in milliseconds. */
  gracePeriod: number;
  /** Opens the list, and shows it also without the focus. */
  popupVisible?: boolean;
  /** Gets the formatted option laid over the option's own members. */
  renderRow?(option: FormattedOption, key: string, selected: boolean): ReactNode;
  rowContainerStyle?: StyleValue;
  onFormatTextFieldValue?(text: unknown, step: FormatStep, options: FormatOptions): unknown;
  /** Typing is reported here; `onChange` tells only of a choice or of clearing. */
  onTextChange?(text: string, userInitiated: true): unknown;
}

/** A text field that offers suggestions. It holds the typed text until one is chosen, and then that option. */
export const AutoCompleteField = componentFactory(
  'AutoCompleteField',
  ({ Parent }) =>
    class AutoCompleteField extends Parent {
      declare readonly props: AutoCompleteFieldProps;
      static defaultProps = { maxOptions: 55, gracePeriod: 250 } satisfies Partial<AutoCompleteFieldProps>;
      override styleSheet = autoCompleteFieldStyles;
      private readonly searches = new Latest();
      /** The latest, until more is typed or an option is chosen. */
      private search: { text: string; answer: Promise<FoundOptions> } | undefined;
      private typedText = '';
      /** The list is still that of an earlier text. */
      private isBehind = false;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState<{ failure?: string }>({ failure: undefined }) };
      }

      override componentMounted(): void {
        super.componentMounted();
        if (this.props.minSearchLength === 0) this.runHandler(() => this.searchOptions(''));
      }

      onPropUpdated_options(): void {
        this.setState({ options: undefined });
        const text = this.search?.text;
        // They may come later than the typing, which then found nothing.
        if (text && !this.props.fetchOptions) this.runHandler(() => this.searchOptions(text));
      }

      onPropUpdated_popupVisible(visible: boolean | undefined): void {
        this.setState({ popupVisible: Boolean(visible) });
      }

      override getOptionValue(option: unknown): unknown {
        return this.props.valueField ? super.getOptionValue(option) : option;
      }

      override getFormattedOption(option: unknown, key?: string, options?: FieldOptions): FormattedOption | undefined {
        const formatted = super.getFormattedOption(option, key, options);
        return formatted && isRecord(option) ? { ...option, ...formatted } : formatted;
      }

      /** A formatter that is written for options gives nothing for typed text, which must stay all the same. */
      getShownText(): string {
        const value = this.value();
        if (value === null) return '';
        return toText(this.getSelectedOptionCaption(value)) || toText(value) || toText(this.getOptionCaption(value));
      }

      getTypedText(): string {
        return this.getReference<InstanceOf<typeof TextField>>('_fieldInstance')?.getNativeFieldValue().value ?? '';
      }

      fetchOptions(typed: string): FoundOptions | PromiseLike<FoundOptions> {
        const { fetchOptions, options, matcher, manualOption, manualOptionFormatter } = this.props;
        const text = typed.trim().toLowerCase();
        if (fetchOptions) return fetchOptions(text);
        if (!text) return [];

        const all = (typeof options === 'function' ? options.call(this) : options) ?? [];
        const found = Object.entries(all).filter(([key, option]) => {
          const formatted = this.getFormattedOption(option, key, all);
          if (!formatted) return false;
          return matcher ? matcher(formatted, text) : toText(formatted.caption).toLowerCase().includes(text);
        });
        if (manualOption) {
          const own = this.getTypedText();
          found.push([own, manualOptionFormatter ? manualOptionFormatter(own) : own]);
        }
        return Array.isArray(all) ? found.map(([, option]) => option) : Object.fromEntries(found);
      }

      async searchOptions(text: string): Promise<void> {
        const isLatest = this.searches.begin();
        const answer = this.waitOn('data', () => this.fetchOptions(text));
        this.search = { text, answer };
        let failure: string | undefined;
        const found = await answer.catch((error: unknown) => {
          failure = this.getErrorMessage(error);
        });
        // Rows that change places during a press would take it for themselves, or lose it.
        inputFocus.afterPress(() => {
          if (!isLatest()) return;
          this.isBehind = false;
          const hasNews = failure !== undefined || sizeOf(found) > 0;
          // It is open already while the focus is on one of its choices.
          const isOpen = this.props.popupVisible || this.getState('popupVisible');
          const popupVisible = hasNews && (isOpen || this.getCurrentlyFocussedComponent() === this);
          this.setState({ options: found ?? [], failure, popupVisible });
        });
      }

      onSearchRetry(): Promise<void> {
        return this.searchOptions(this.getTypedText());
      }

      private dropSearch(): void {
        this.clearDelay(SEARCH);
        this.searches.overtake();
        this.search = undefined;
      }

      onTextChange(typed: string | null): void {
        const text = typed ?? '';
        this.clearError();
        this.isBehind = true;
        this.typedText = text;
        this.props.onTextChange?.(text, true);
        this.value(typed);
        this.dropSearch();
        this.delay(() => this.searchOptions(text), this.props.gracePeriod, SEARCH);
      }

      onSelectItem(event: unknown, option: FormattedOption): void {
        this.dropSearch();
        this.isBehind = false;
        this.typedText = '';
        this.value(option.value, { userInitiated: true, event });
      }

      /** Once the typing is over, the only option of exactly that name is chosen as if it had been pressed. */
      async chooseTyped(): Promise<void> {
        const { typedText } = this;
        const name = typedText.trim().toLowerCase();
        const isStillThere = () => this.canUpdateState() && this.value() === typedText;
        if (!name || !isStillThere()) return;

        if (this.search?.text !== typedText) {
          this.clearDelay(SEARCH);
          this.runHandler(() => this.searchOptions(typedText));
        }
        const found = (await this.search?.answer.catch(() => undefined)) ?? [];
        const options = this.mapOptions(found, (option, key) => this.getFormattedOption(option, key, found));
        const [option, ...namesakes] = options.filter((one) => toText(one?.caption).trim().toLowerCase() === name);
        if (option && namesakes.length === 0 && isStillThere()) this.onSelectItem(undefined, option);
      }

      /** Whoever sends the form is done typing. */
      override async validate(_value: unknown, options?: ValidatorOptions): Promise<unknown> {
        const typed = this.value();
        await this.chooseTyped();
        // The form goes on to check the fields that a choice brings along, so they must be drawn.
        if (this.value() !== typed) await this.nextDrawing();
        return super.validate(this.value(), options);
      }

      private nextDrawing(): Promise<void> {
        return new Promise((resolve) => {
          this.forceUpdate(resolve);
          this.addCleanup(resolve);
        });
      }

      /** The input keeps the focus, so the list closes without the blur handling. */
      override onChange(value: unknown, event?: unknown): unknown {
        this.setState({ popupVisible: false });
        return super.onChange(value, event);
      }

      formatTextFieldValue(text: unknown, step: FormatStep, options: FormatOptions): unknown {
        const { onFormatTextFieldValue } = this.props;
        return onFormatTextFieldValue ? onFormatTextFieldValue(text, step, options) : text;
      }

      onTextFocus(event?: unknown): false {
        this.defaultOnFocusHandler(event);
        const hasFirstList =
          this.props.minSearchLength === 0 && (this.getState('failure') !== undefined || sizeOf(this.getOptions()) > 0);
        if (hasFirstList || this.getTypedText()) {
          this.delay(() => this.setState({ popupVisible: true }), OPENING_DELAY, OPENING);
        }
        return false;
      }

      onTextBlur(event?: unknown): false {
        this.clearDelay(OPENING);
        this.defaultOnBlurHandler(event);
        this.onPartBlur();
        return false;
      }

      override isListCurrent(): boolean {
        return !this.isBehind;
      }

      /** What stands below moves up when the list closes, and would slip away from under a press. */
      override onPartBlur(): void {
        inputFocus.unlessInside(this.getView(), () => {
          if (this.getCurrentlyFocussedComponent() === this) return;
          this.setState({ popupVisible: false });
          this.runHandler(this.chooseTyped);
        });
      }

      /** The input keeps the focus, and opens the list again with the next letter. */
      override onEscape(): boolean {
        this.setState({ popupVisible: false });
        return true;
      }

      onSubmitEditingEvent(text: string | null, event?: unknown): false {
        if (this.onSubmitEditing(text ?? '', event) !== false) this.blur();
        return false;
      }

      override renderRow(option: FormattedOption, key: string, selected: boolean): ReactNode {
        const { renderRow } = this.props;
        return renderRow ? renderRow(option, key, selected) : super.renderRow(option, key, selected);
      }

      renderOptions(): ReactNode {
        const { maxOptions, rowContainerStyle } = this.props;
        const { popupVisible, failure } = this.getState();
        if (!popupVisible) return null;
        if (failure) return <LoadFailure message={failure} onRetry={this.onSearchRetry} />;
        return this.renderOptionList({ limit: maxOptions, rowStyle: rowContainerStyle, onPress: this.onSelectItem });
      }

      renderWaitingSpinner(): ReactNode {
        if (!this.isWaiting('data')) return null;
        return (
          <View style={this.style('spinnerContainer')}>
            <LoadingSpinner size="tiny" />
          </View>
        );
      }

      override render(): ReactNode {
        return super.render(
          <>
            <TextField
              {...this.getInnerFieldProps()}
              ref={this.setFieldReference}
              name={this.props.name ?? ''}
              autoCorrect={false}
              autoCapitalize="none"
              value={this.getShownText()}
              onFormatValue={this.formatTextFieldValue}
              onFocus={this.onTextFocus}
              onBlur={this.onTextBlur}
              onSubmitEditing={this.onSubmitEditingEvent}
              onChange={this.onTextChange}
              onIconPress={this.props.onIconPress}
              onClearIconPress={this.onClearIconPress}
            />
            {this.renderWaitingSpinner()}
            {this.renderOptions()}
          </>,
        );
      }
    },
  OptionListLayer,
);
