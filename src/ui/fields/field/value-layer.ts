import { componentFactory } from '#/component/component-factory';
import { Focusable } from '#/component/focusable';
import type { ResolveArgs } from '#/component/store-binding';
import { formDataHasChanged } from '#/core/utils/form-data';
import { get, isRecord } from '#/core/utils/records';
import type { Primitive } from '#/core/utils/values';
import type { FormatStep } from '#/core/validation/formatters';
import { ValidationError, validatorFunction } from '#/core/validation/validator-registry';
import type { ValidatorOptions } from '#/core/validation/validators';
import type { RouteInfo } from '#/navigation/route-entry';
import { type Caption, type CaptionOptions, getCaption } from './caption';
import { setCaretPos, unsetCaretPos } from './caret';
import type { FieldProps, FormatOptions, ValueOptions } from './field-props';

const LONGEST_REPORTED_MESSAGE = 255;

interface ValueState {
  value: unknown;
  errorMessage: string | null;
}

/** The first layer of `Field`: its value, the two formatting steps, and validation. */
export const ValueLayer = componentFactory(
  'FieldValueLayer',
  ({ Parent }) =>
    class ValueLayer extends Parent {
      declare readonly props: FieldProps;
      private readonly lastFormatted: Partial<Record<FormatStep, unknown>> = {};
      /** Tells the error toast that this field has been put right. */
      private settleError: (() => void) | undefined;

      override resolveState(args: ResolveArgs) {
        const value = args.initial ? this.getDefaultValue() : null;
        return { ...super.resolveState(args), ...this.getState<ValueState>({ value, errorMessage: null }) };
      }

      onPropUpdated_value(value: unknown, _previous?: unknown, initial?: boolean): void {
        if (!initial) this.value(value ?? null);
      }

      override componentMounted(): void {
        super.componentMounted();
        this.onValueChange(this.value(), false, null);
      }

      override componentUnmounting(): void {
        this.settleError?.();
        super.componentUnmounting();
      }

      getFieldName(): string | undefined {
        return this.props.field;
      }

      getCaption(captionOrOptions?: Primitive | CaptionOptions | null, defaultValue?: Caption) {
        return getCaption.call(this, captionOrOptions, defaultValue);
      }

      /** The field's name in messages and for screen readers; nothing where the caption is a view. */
      getCaptionText(): string | undefined {
        const caption = this.getCaption({ asElement: false, defaultValue: this.props.externalCaption });
        return (typeof caption === 'string' && caption) || undefined;
      }

      getDefaultValue(): unknown {
        return this.toStoredForm(this.props.value ?? this.props.defaultValue ?? this.getPageData());
      }

      private toStoredForm(value: unknown): unknown {
        return this._formatValue(this._formatValue(value ?? null, 'format'), 'unformat') ?? null;
      }

      /** Whether it holds something else than its `value` property. A default is a proposal, and counts as entered. */
      hasChanged(): boolean {
        return formDataHasChanged({ value: this.toStoredForm(this.props.value) }, { value: this.value() });
      }

      private getPageData(): unknown {
        const route = get<RouteInfo>(this.getParentPage(), 'props.routeInfo');
        if (!route) return undefined;
        const { pageDataSource = '', field } = this.props;
        const [page, flow] = pageDataSource.split('/').reverse();
        const pageName = page?.trim() || route.page;
        return (
          this.getDeveloperSessionProp(`pageData.${flow?.trim() || route.flow}/${pageName}.${field}`) ??
          this.getDeveloperSessionProp(`pageData.${pageName}.${field}`)
        );
      }

      /** Reads the value, or sets it through "format" and "unformat". Null empties the field; nothing is a read. */
      value<Value = unknown>(newValue?: unknown, options?: ValueOptions): Value | null;
      value(newValue?: unknown, options: ValueOptions = {}): unknown {
        const { userInitiated = false, skipStateUpdate, event, format } = options;
        const stored = this.getState('value');
        if (newValue === undefined) return format ? this._formatValue(stored, format) : unsetCaretPos(stored);
        if (skipStateUpdate && this.isSameValue(newValue, stored)) return newValue;

        const formatted = this._formatValue(newValue, 'format', { userInitiated }, true);
        const value = this._formatValue(formatted, 'unformat', { userInitiated }, true) ?? null;
        if (skipStateUpdate) this.setStatePassive({ value });
        else this.setState({ value });

        const result = unsetCaretPos(value);
        if (userInitiated || !this.isSameValue(result, unsetCaretPos(stored))) this.clearError();
        if (userInitiated) this.onChange(result, event);
        this.onValueChange(result, userInitiated, event);
        return result;
      }

      clearValue(userInitiated?: boolean): unknown {
        this.clearError();
        return this.value(null, { userInitiated });
      }

      isSameValue(first: unknown, second: unknown): boolean {
        return first === second;
      }

      /** One formatting step. A derived field does its own work first and hands the result to `super`. */
      formatValue(value: unknown, step: FormatStep, options: FormatOptions): unknown {
        const { onFormatValue } = this.props;
        return onFormatValue ? onFormatValue.call(this, value, step, options) : value;
      }

      _formatValue(value: unknown, step: FormatStep, options: Partial<FormatOptions> = {}, update = false): unknown {
        const flags = this.getComponentFlagsAsObject();
        const oldValue = this.lastFormatted[step];
        const result = this.formatValue(value, step, {
          oldValue,
          ...flags,
          update,
          setCaretPos,
          unsetCaretPos,
          ...options,
        });
        if (update) this.lastFormatted[step] = result;
        if (update && !flags.focussed) this.lastFormatted.format = result;
        return result;
      }

      onChange(value: unknown, event?: unknown): unknown {
        return this.props.onChange?.(value, event, this);
      }

      onValueChange(value: unknown, userInitiated: boolean, event?: unknown): unknown {
        return this.props.onValueChange?.(value, userInitiated, event, this);
      }

      async validate(value: unknown, options: ValidatorOptions = {}): Promise<unknown> {
        const { validate, hidden, onValidate } = this.props;
        if (!validate || hidden || isRecord(validate)) return undefined;

        const validator = validatorFunction(validate);
        const props = { ...this.props, caption: this.getCaptionText() };
        const full = { ...options, props, state: this.getState(), component: this, locale: this.getCurrentLocale() };
        try {
          const result = await (onValidate ? onValidate(validator, value, full) : validator(value, 'validate', full));
          this.clearError();
          return result;
        } catch (failure) {
          if (!(failure instanceof Object) || !get(failure, 'error')) throw failure;
          const message = String(get(failure, 'error.message', ''));
          if (get(failure, 'error.type') === 'error') Object.assign(failure, { promise: this.setError(message) });
          this.reportFieldEvent('error', get(failure, 'error.isPrivate') ? undefined : message);
          throw failure;
        }
      }

      /** The promise settles when the error is cleared. */
      setError(message: string): Promise<void> {
        this.setState({ errorMessage: message });
        this.setComponentFlagsFromObject({ error: true });
        return new Promise((resolve) => {
          this.settleError = resolve;
        });
      }

      clearError(): void {
        this.settleError?.();
        this.settleError = undefined;
        this.setStatePassive({ errorMessage: null });
        this.setComponentFlagsFromObject({ error: false });
      }

      throwValidationError(message: string): never {
        const promise = this.setError(message);
        this.reportFieldEvent('error', message);
        throw Object.assign(new ValidationError({ type: 'error', message }), { promise });
      }

      reportFieldEvent(action: 'focussed' | 'changed' | 'blurred' | 'error', message?: string): void {
        const detail = message !== undefined && { value: message.slice(0, LONGEST_REPORTED_MESSAGE) };
        this.triggerAnalyticsEvent({ action, actionTarget: this.getFieldName(), targetType: 'field', ...detail });
      }
    },
  { mixins: [Focusable] },
);
