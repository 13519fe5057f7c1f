/*
 * Edits an address record through several inputs while the surrounding form sees a single field.
 * The parts don't keep the address themselves: each change goes through `updateAddress`, which
 * writes a new record as the field's value, and the next drawing hands the pieces back to the
 * inputs. The first line is an autocomplete whose suggestions are ZIP codes found in the typed
 * text; taking one starts a new address. Validation and focus run through the inner form, until
 * the submit key leaves its last part.
 */
import { createRef, type ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import { countryList } from '#/core/domain/countries';
import { stateList } from '#/core/domain/us-states';
import { get, isRecord } from '#/core/utils/records';
import type { InstanceOf } from '#/framework/component/types';
import { permissions } from '#/phone/device/permissions';
import { AutoCompleteField } from '#/ui/fields/auto-complete/auto-complete-field';
import { Field } from '#/ui/fields/field/field';
import type { FieldHandle, FieldProps } from '#/ui/fields/field/field-props';
import { Form } from '#/ui/fields/form/form';
import { SelectBoxField } from '#/ui/fields/select-box/select-box-field';
import { TextField } from '#/ui/fields/text/text-field';
import {
  type AddressPart,
  type AddressSpans,
  type AddressValue,
  getPartSpans,
  getPartValidators,
  isSameAddress,
  suggestZipCode,
} from './address-parts';
import { addressFieldStyles } from './address-styles';
import { ZipCodeField } from './zip-code-field';

/**
 * Milliseconds between typing and the search for suggestions.
 */
const SUGGESTION_DELAY = 750;

export interface AddressFieldProps extends FieldProps<AddressValue | null> {
  /** False shows the first line alone. */
  extraFields?: boolean;
  /**
   * A part with a span of 0 isn't shown.
   */
  childColSpans?: AddressSpans;
  /** Lays the parts out in `colSpan` columns instead of one. */
  forceMobileColumns?: boolean;
  /** Typing in the first line. */
  onTextChange?(text: string): unknown;
}

/** The same record as long as the first line stays: a new one would take back its error. */
const toFirstLine = (line1?: string | null, description?: string | null, details?: true | null) =>
  line1 || description ? { line1, description, details } : null;

/** A postal address as one value. Its parts sit in a form of their own; five digits offer themselves as a ZIP code. */
export const AddressField = componentFactory(
  'AddressField',
  ({ Parent }) =>
    class AddressField extends Parent {
      declare readonly props: AddressFieldProps;
      static defaultProps = { caption: 'Address', validate: 'required' } satisfies Partial<AddressFieldProps>;
      override styleSheet = addressFieldStyles;
      private readonly form = createRef<InstanceOf<typeof Form>>();
      /**
       * Lets a taken suggestion clear the error of the ZIP input; it is empty while that input
       * isn't drawn.
       */
      private readonly zipField = createRef<InstanceOf<typeof TextField>>();
      /**
       * The ZIP code taken last, left out of suggestions until the first line is typed in again.
       */
      private takenZip?: string;

      override construct(): void {
        super.construct();
        // A view-only address doesn't ask for the permission.
        if (!this.props.viewOnly) this.runHandler(() => permissions.requestPermissions('location'));
      }

      /** A reloaded record is a new object with the old address, and must not wipe what is being typed. */
      override onPropUpdated_value(value: unknown, previous?: unknown, initial?: boolean): void {
        // Both values must be records to count as the same, so a change from or to null is always
        // passed on.
        const isSame = isRecord(value) && isRecord(previous) && isSameAddress(previous, value);
        if (!isSame) super.onPropUpdated_value(value, previous, initial);
      }

      /**
       * Compares the address itself, because each edit makes a new object and identity would
       * report a change even after the old text was typed back.
       */
      override hasChanged(): boolean {
        return !isSameAddress(this.props.value, this.value());
      }

      /**
       * Gives null for a value that isn't a record, so callers can read or spread the result
       * without further checks.
       */
      getAddress(): AddressValue | null {
        const address = this.value<AddressValue>();
        return isRecord(address) ? address : null;
      }

      /**
       * The order of the spread matters: `details` is reset after the base and before the changes,
       * so it survives only when the changes bring it. From `{ zip: '95112', details: true }`, the
       * change `{ city: 'San Jose' }` gives `details: null` and `verified: false`. A null base
       * spreads to nothing, and an explicit `{}` drops the old address with its id.
       */
      updateAddress(changes: AddressValue, base = this.getAddress()): void {
        const address = { ...base, details: null, ...changes };
        this.value({ ...address, verified: Boolean(address.details) }, { userInitiated: true });
      }

      /**
       * The parts carry the validators, so the inner form decides and its rejection reaches the
       * caller. A hidden address passes unchecked.
       */
      override async validate(): Promise<void> {
        if (!this.props.hidden) await this.form.current?.validate();
      }

      override clearValue(userInitiated?: boolean): unknown {
        // The errors belong to the parts, so clearing the value of the whole address has to reset
        // them through the form.
        this.form.current?.clearError();
        return super.clearValue(userInitiated);
      }

      /**
       * An address shows its first line, and a suggestion without one its description. An empty
       * first line counts as present and doesn't fall back to the description.
       */
      override selectedOptionFormatter(address: unknown): unknown {
        return get(address, 'line1') ?? get(address, 'description') ?? '';
      }

      suggestUntakenZip(text: string) {
        return suggestZipCode(text, this.getCurrentLocale()).filter(({ zipCode }) => zipCode !== this.takenZip);
      }

      onAutocompleteTextChange(text: string): void {
        // Forgotten before the update, so typing the same digits again offers them again.
        this.takenZip = undefined;
        this.updateAddress({ line1: text });
        this.props.onTextChange?.(text);
      }

      /**
       * Serves both a pressed suggestion and the submit key. An option without a ZIP code, or
       * none, leaves the address as it is.
       */
      setAddressToSelected(option: unknown): void {
        const zip = get<string>(option, 'zipCode');
        if (!zip) return;
        this.zipField.current?.clearError();
        // The empty base is deliberate in effect: street, city and id of the former address don't
        // fit the new ZIP code. For 95112 the result has that text as `line1` and `zip`, with
        // `verified: true`.
        this.updateAddress({ line1: zip, zip, details: true }, {});
        // Must be set before the search below, which then filters this ZIP code out and finds
        // nothing left to offer.
        this.takenZip = zip;
        const firstLine = this.getReference<InstanceOf<typeof AutoCompleteField>>('_fieldInstance');
        this.runHandler(() => firstLine?.searchOptions(zip));
      }

      onAutocompleteTextSubmitEditing(text: string, event: unknown, reverse: boolean, part: FieldHandle): unknown {
        // The submit key takes the first suggestion without waiting for the delay. Text that
        // yields none gives undefined here, and the typed address stays.
        this.setAddressToSelected(suggestZipCode(text, this.getCurrentLocale())[0]);
        return this.onPartSubmitEditing(text, event, reverse, part);
      }

      /** After the last part the focus leaves the address; its own form would go round to the first line. */
      onPartSubmitEditing(_text: unknown, event: unknown, reverse: boolean, part: FieldHandle): unknown {
        // The last part depends on which parts are drawn and can take the focus, so the form is
        // asked each time.
        const last = this.form.current?.getFocusableContext(true)?.at(-1);
        // Undefined leaves the move to the next part to the inner form.
        if (last?.getComponentID() !== part.getComponentID()) return undefined;
        part.blur();
        // Submits on behalf of the whole address, so the outer form moves on from this field; the
        // `false` below keeps the inner form from moving too.
        this.onSubmitEditing(this.value(), event, reverse);
        return false;
      }

      /**
       * What the parts after the first line have in common. It is spread first in each of them, so
       * a prop written after it wins, as `value` does for the country.
       */
      private getPartProps(part: AddressPart, colSpan: number) {
        const { disabled, viewOnly, theme, validate } = this.props;
        return {
          field: part,
          value: this.getAddress()?.[part] ?? '',
          validate: getPartValidators(validate, this.getCurrentLocale())[part],
          colSpan,
          disabled,
          viewOnly,
          theme,
          // Merges one part into the current address; as an edit by hand it also ends the verified
          // state.
          onChange: (text: string | null) => this.updateAddress({ [part]: text }),
          onSubmitEditing: this.onPartSubmitEditing,
        };
      }

      private renderFirstLine(colSpan: number): ReactNode {
        // The first line inherits the props of the address except its events and the three named
        // here. The props set after the spread replace inherited ones, such as the validator and
        // the form registration.
        const { inputRef, defaultValue, wrapperStyle, ...passed } = this.safePassProps(
          this.propsWithoutEvents<AddressFieldProps>(),
        );
        const { line1, description, details } = this.getAddress() ?? {};
        // With a span of 0 the first line is hidden but stays mounted, unlike the other parts,
        // which aren't drawn at all.
        return (
          <AutoCompleteField
            {...passed}
            ref={this.setFieldReference}
            name="address-line1"
            testID="addressLine1"
            skipFormRegistration={false}
            hidden={colSpan === 0}
            colSpan={colSpan}
            value={this.memoizeWithCacheID('firstLine', toFirstLine, [line1, description, details])}
            validate={getPartValidators(this.props.validate, this.getCurrentLocale()).line1}
            gracePeriod={SUGGESTION_DELAY}
            fetchOptions={this.suggestUntakenZip}
            displayField="description"
            valueField={undefined}
            selectedOptionFormatter={this.selectedOptionFormatter}
            onTextChange={this.onAutocompleteTextChange}
            onChange={this.setAddressToSelected}
            onClearIconPress={this.onClearIconPress}
            onSubmitEditing={this.onAutocompleteTextSubmitEditing}
          />
        );
      }

      private renderExtraFields({ line2, city, state, zip, country }: Record<AddressPart, number>): ReactNode {
        // A view-only second line has nothing to fill in, so its caption goes without the optional
        // mark.
        const optional = this.props.viewOnly ? '' : ` ${this.langTerm('optional_with_parens')}`;
        // Only the display is adjusted: an empty country or `USA` selects `US`, `CA` stays `CA`,
        // and the stored address keeps what it had until somebody picks an entry.
        const countryCode = this.getAddress()?.country;
        return (
          <>
            {line2 > 0 && (
              <TextField
                {...this.getPartProps('line2', line2)}
                testID="addressLine2"
                caption={this.langTerm('address2') + optional}
              />
            )}
            {city > 0 && (
              <TextField
                {...this.getPartProps('city', city)}
                testID="city"
                caption={this.langTerm('city')}
                autoCapitalize="words"
              />
            )}
            {state > 0 && (
              <SelectBoxField
                {...this.getPartProps('state', state)}
                testID="state"
                caption={this.langTerm('state')}
                options={stateList}
                displayField="name"
                valueField="state"
              />
            )}
            {zip > 0 && (
              <ZipCodeField
                {...this.getPartProps('zip', zip)}
                ref={this.zipField}
                testID="zipCode"
                caption={this.langTerm('zip_code')}
                keyboardType="numeric"
              />
            )}
            {country > 0 && (
              <SelectBoxField
                {...this.getPartProps('country', country)}
                testID="country"
                caption={this.langTerm('country')}
                value={!countryCode || countryCode === 'USA' ? 'US' : countryCode}
                options={countryList}
                displayField="name"
                valueField="country"
              />
            )}
          </>
        );
      }

      override render(): ReactNode {
        const { forceMobileColumns, colSpan, childColSpans, extraFields = true } = this.props;
        // With `forceMobileColumns` and a `colSpan` of 6 there are 6 columns; without the flag, or
        // with a missing or zero span, there is 1.
        const columns = (forceMobileColumns && colSpan) || 1;
        const spans = getPartSpans(columns, childColSpans);
        // The inner form stays out of the outer one, which therefore knows the address as one
        // field. Shown alone, the first line gets a span of 1 whatever `childColSpans` says, so a
        // 0 there can't hide it.
        return super.render(
          <Form ref={this.form} columns={columns} forceMobileColumns skipFormRegistration>
            {this.renderFirstLine(extraFields ? spans.line1 : 1)}
            {extraFields && this.renderExtraFields(spans)}
          </Form>,
        );
      }
    },
  Field,
);
