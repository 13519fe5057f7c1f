import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { IconName } from '#/core/icons/icon-map';
import { get, isRecord, noe } from '#/core/utils/records';
import { isPrimitive } from '#/core/utils/values';
import type { StyleValue } from '#/framework/theme/style';
import type { FieldOptions, OptionReader } from './field-props';
import { ValueLayer } from './value-layer';

export interface FormattedOption {
  value: unknown;
  caption: unknown;
  testID?: string;
  icon?: IconName;
  iconStyle?: StyleValue;
  iconContainerStyle?: StyleValue;
}

function readOption(option: unknown, reader: string | OptionReader): unknown {
  if (typeof reader === 'function') return reader(option);
  if (isPrimitive(option)) return String(option);
  return isRecord(option) ? get(option, reader) : option;
}

/** The second layer of `Field`: how the fields that offer a choice read their options. */
export const OptionsLayer = componentFactory(
  'FieldOptionsLayer',
  ({ Parent }) =>
    class OptionsLayer extends Parent {
      override resolveState(args: ResolveArgs) {
        // Set by a field whose options are not those of its property, such as suggestions.
        const own = this.getState<{ options: FieldOptions | undefined }>({ options: undefined });
        return { ...super.resolveState(args), ...own };
      }

      getOptions(): FieldOptions {
        const { options } = this.props;
        return this.getState('options') ?? (typeof options === 'function' ? options.call(this) : options) ?? [];
      }

      mapOptions<Result>(
        options: FieldOptions | null | undefined,
        visit: (option: unknown, key: string, index: number, count: number) => Result,
        limit?: number,
      ): Result[] {
        const entries = Object.entries(options ?? []);
        return entries.slice(0, limit).map(([key, option], index) => visit(option, key, index, entries.length));
      }

      getOptionValue(option: unknown): unknown {
        return readOption(option, this.props.valueField ?? 'value');
      }

      getOptionCaption(option: unknown): unknown {
        return readOption(option, this.props.displayField ?? 'caption');
      }

      /** Nothing for an empty option. One without a value of its own is known by its key. */
      getFormattedOption(option: unknown, key?: string, options?: FieldOptions): FormattedOption | undefined {
        if (!option || noe(option)) return undefined;
        const value = this.getOptionValue(isRecord(options) && typeof option === 'string' ? key : option);
        return {
          value: !value || noe(value) ? key : value,
          caption: this.getOptionCaption(option),
          testID: get(option, 'testID'),
          icon: get(option, 'icon'),
          iconStyle: get(option, 'iconStyle'),
          iconContainerStyle: get(option, 'iconContainerStyle'),
        };
      }

      /** The option, as it was given, that has this value. */
      getOption(value: unknown): unknown {
        const options = this.getOptions();
        const entries = Object.entries(options);
        return entries.find(([key, option]) => this.getFormattedOption(option, key, options)?.value === value)?.[1];
      }

      iterateOptions<Result>(
        visit: (option: FormattedOption, key: string, selected: boolean) => Result,
        limit?: number,
      ): (Result | null)[] {
        const options = this.getOptions();
        const value = this.value();
        const visitFormatted = (option: unknown, key: string) => {
          const formatted = this.getFormattedOption(option, key, options);
          return formatted ? visit(formatted, key, formatted.value === value) : null;
        };
        return this.mapOptions(options, visitFormatted, limit);
      }

      optionFormatter(option: unknown): unknown {
        return this.props.optionFormatter ? this.props.optionFormatter(option) : option;
      }

      selectedOptionFormatter(option: unknown): unknown {
        return this.props.selectedOptionFormatter?.(option) ?? this.optionFormatter(option);
      }

      getSelectedOptionCaption(option: unknown): unknown {
        return this.selectedOptionFormatter(option);
      }
    },
  ValueLayer,
);
