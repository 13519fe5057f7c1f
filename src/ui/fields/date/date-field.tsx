import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import { type DateParser, getDateParserFromFormat } from '#/core/dates/date-parser';
import { DEFAULT_DATE_FORMAT, getDateWithFormat, isDate } from '#/core/dates/dates';
import { type Dayjs, dayjs } from '#/core/dates/dayjs';
import { describeFormat } from '#/core/dates/written-dates';
import { noe } from '#/core/utils/records';
import type { FormatStep } from '#/core/validation/formatters';
import type { ValidatorOptions } from '#/core/validation/validators';
import type { TextTermKey } from '#/locales/terms';
import type { FormatOptions } from '#/ui/fields/field/field-props';
import { caretAfter, type TextEdit, textAfter } from '#/ui/fields/text/text-edit';
import { TextField } from '#/ui/fields/text/text-field';
import type { CaptionRecord, TextFieldProps } from '#/ui/fields/text/text-field-props';
import { maskDate, overwriteInDate } from './date-mask';
import { findDateProblem } from './date-problem';

/** One has the longest names, a Wednesday in September, and the other two digits in every part. */
const LONGEST_DATES = [dayjs('2021-09-22T22:58:58'), dayjs('2021-12-22T22:58:58')];
/** Nobody was born before, and no year that lacks a digit passes. */
const EARLIEST_YEAR = 1900;
/** How a server writes a day. Read as an instant, its midnight would be the day before in the Americas. */
const CALENDAR_DAY = /^(\d{4}([-/.])\d\d\2\d\d)(T00:00:00(\.0+)?(Z|\+00:?00))?$/;

/** What the person typed stays text; a value that was set from outside is a date where it reads as one. */
export interface DateFieldProps extends TextFieldProps<Dayjs | string | null> {
  format: string;
  /** Adds the format to the caption while that is small, if the date can be edited. */
  displayFormat: boolean;
  allowFutureDate?: boolean;
  allowPastDate?: boolean;
}

/** A date or a time of day, masked into its format while it is typed. */
export const DateField = componentFactory(
  'DateField',
  ({ Parent }) =>
    class DateField extends Parent {
      declare readonly props: DateFieldProps;
      static defaultProps = { format: DEFAULT_DATE_FORMAT, displayFormat: true } satisfies Partial<DateFieldProps>;
      /** The last edit inside the date as it was typed, and what the mask made of it. */
      private draft: { edit: TextEdit; shown: string } | undefined;

      override resolveProps(given: this['props']): this['props'] {
        const format = given.format || DEFAULT_DATE_FORMAT;
        // The number pad has no keys for "am" and "pm".
        const keyboardType = /a/i.test(format) ? 'default' : 'numeric';
        return { ...super.resolveProps(given), format, keyboardType, maxLength: this.getFormatLength(format) };
      }

      getFormatLength(format: string): number {
        return Math.max(...LONGEST_DATES.map((date) => date.format(format).length));
      }

      private getParser(): DateParser | undefined {
        return this.memoize(getDateParserFromFormat, this.props.format);
      }

      /** The date that a value stands for, else the value itself. */
      getMomentOrString(value: unknown): unknown {
        if (typeof value !== 'string' && !isDate(value)) return value;
        const { format } = this.props;
        const day = typeof value === 'string' && !/h/i.test(format) ? CALENDAR_DAY.exec(value.trim())?.[1] : undefined;
        const date = day
          ? getDateWithFormat(day.replace(/[/.]/g, '-'), 'YYYY-MM-DD')
          : getDateWithFormat(value, format);
        return date.isValid() ? date : value;
      }

      private toText(value: unknown): unknown {
        if (!isDate(value)) return value;
        return dayjs(value).isValid() ? dayjs(value).format(this.props.format) : null;
      }

      override isSameValue(first: unknown, second: unknown): boolean {
        const [one, other] = [this.getMomentOrString(first), this.getMomentOrString(second)];
        return isDate(one) && isDate(other) ? one.valueOf() === other.valueOf() : one === other;
      }

      override hasMask(): boolean {
        return true;
      }

      override adjustEdit(made: TextEdit): TextEdit {
        const edit = overwriteInDate(super.adjustEdit(this.continueDraft(made)), this.getParser());
        this.draft = edit.tail ? { edit, shown: this.previewText(textAfter(edit)) } : undefined;
        return edit;
      }

      /** The mask pads a half-typed part at once. The next key must meet the part as it was typed, without the padding. */
      private continueDraft(made: TextEdit): TextEdit {
        const { head, removed, inserted, tail, forward } = made;
        if (!this.draft || this.draft.shown !== head + removed + tail || removed.length + inserted.length !== 1) {
          return made;
        }
        const { edit, shown } = this.draft;
        if (caretAfter(edit, shown) !== head.length + (forward ? 0 : removed.length)) return made;

        const typed = edit.head + edit.inserted;
        if (inserted) return { ...made, head: typed, tail: edit.tail };
        if (forward) return { ...made, head: typed, removed: edit.tail.slice(0, 1), tail: edit.tail.slice(1) };
        return { ...made, head: typed.slice(0, -1), removed: typed.slice(-1), tail: edit.tail };
      }

      override formatValue(value: unknown, step: FormatStep, options: FormatOptions): unknown {
        if (step === 'format') return super.formatValue(this.maskValue(value, options), step, options);
        if (typeof value !== 'string') return null;
        return super.formatValue(options.focussed ? value : this.getMomentOrString(value), step, options);
      }

      private maskValue(value: unknown, { focussed, oldValue }: FormatOptions): unknown {
        const text = this.toText(value);
        if (!focussed || typeof text !== 'string') return text;
        const previous = this.toText(oldValue ?? this.value());
        if (text === previous) return text;
        if (CALENDAR_DAY.test(text)) return this.toText(this.getMomentOrString(text));
        return maskDate(text, typeof previous === 'string' ? previous : '', this.props.format, this.getParser());
      }

      override async validate(value: unknown, options?: ValidatorOptions): Promise<unknown> {
        const { format, hidden, allowFutureDate, allowPastDate } = this.props;
        if (hidden || noe(value)) return super.validate(value, options);

        const text = String(value).trim();
        const date = isDate(value) ? dayjs(value) : dayjs(text, format, true);
        if (!date.isValid()) this.rejectDate(findDateProblem(this.getParser()?.(text)));
        if (format.includes('YYYY') && date.year() < EARLIEST_YEAR) this.rejectDate('date_year_too_early');
        const result = await super.validate(date, options);
        if (allowFutureDate === false && date.isAfter(dayjs())) this.rejectDate('date_in_future');
        if (allowPastDate === false && date.isBefore(dayjs())) this.rejectDate('date_in_past');
        // Without a specification the base leaves an earlier error standing.
        this.clearError();
        return result;
      }

      private rejectDate(reason: TextTermKey | undefined): never {
        const caption = this.getCaptionText();
        const message = this.langTerm('invalid_date', caption ? { field: this.withFormat(caption) } : {});
        return this.throwValidationError(reason ? `${message}. ${this.langTerm(reason)}` : message);
      }

      private withFormat(caption: string): string {
        return `${caption} (${describeFormat(this.getCurrentLocale(), this.props.format)})`;
      }

      /** Where the caption stands elsewhere, the format still has to be seen. */
      override getPlaceholder(): string | undefined {
        const { displayFormat, format } = this.props;
        return super.getPlaceholder() ?? (displayFormat ? describeFormat(this.getCurrentLocale(), format) : undefined);
      }

      override renderCaption(record: CaptionRecord): ReactNode {
        const { caption } = record;
        const isSmall = this.isFlagFocussed() || this.hasValue();
        const isShown = this.props.displayFormat && this.isEditable() && isSmall && typeof caption === 'string';
        return super.renderCaption(isShown ? { ...record, caption: this.withFormat(caption) } : record);
      }
    },
  TextField,
);
