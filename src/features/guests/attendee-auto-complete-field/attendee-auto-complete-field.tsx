import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { UserRecord } from '#/core/records/user';
import { isRecord } from '#/core/utils/records';
import type { FormatStep } from '#/core/validation/formatters';
import { AutoCompleteField, type AutoCompleteFieldProps } from '#/ui/fields/auto-complete/auto-complete-field';
import type { FormatOptions } from '#/ui/fields/field/field-props';
import type { FormattedOption } from '#/ui/fields/field/options-layer';
import { PatientRow } from '#/ui/people/patient-row/patient-row';
import { attendeeAutoCompleteFieldStyles } from './attendee-auto-complete-styles';
import { describeAttendee, readNewAttendee, splitAttendeeText } from './attendee-text';

/** Stands in the parentheses until the address is typed over it. */
const PLACEHOLDER = 'email';
const PLACEHOLDER_SELECTION = [-7, -2];
const BEFORE_PARENTHESIS = -2;

/** Picks one of the given patients, or takes somebody new who is typed as "Eve Moss (eve@example.com)". */
export const AttendeeAutoCompleteField = componentFactory(
  'AttendeeAutoCompleteField',
  ({ Parent }) =>
    class AttendeeAutoCompleteField extends Parent {
      static defaultProps = {
        caption: 'Attendee Name',
        displayField: 'full_name',
        valueField: 'id',
      } satisfies Partial<AutoCompleteFieldProps>;
      override styleSheet = attendeeAutoCompleteFieldStyles;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState({ unfinishedText: '' }) };
      }

      override getOptionValue(option: unknown): unknown {
        return option;
      }

      /** Text that names nobody is a value only for as long as somebody types. */
      override formatValue(value: unknown, step: FormatStep, options: FormatOptions): unknown {
        const isText = step === 'unformat' && typeof value === 'string';
        const read = isText ? (readNewAttendee(value) ?? (options.focussed ? value : null)) : value;
        return super.formatValue(read, step, options);
      }

      override optionFormatter(option: unknown): unknown {
        if (!option) return '';
        const own = super.optionFormatter(option);
        if (own !== option) return own;
        return (isRecord(option) && describeAttendee(option)) || option;
      }

      override getShownText(): string {
        return super.getShownText() || this.getState('unfinishedText');
      }

      override onTextChange(typed: string | null): void {
        this.setState({ unfinishedText: '' });
        super.onTextChange(typed);
      }

      /** Whoever is meant may share the name with the one who is listed. */
      override async chooseTyped(): Promise<void> {}

      /** What was typed stays in sight, to be completed, though the field holds nobody. */
      override onTextBlur(event?: unknown): false {
        const value = this.value();
        if (typeof value === 'string' && value) {
          this.setState({ unfinishedText: value });
          this.value(null);
        }
        return super.onTextBlur(event);
      }

      override formatTextFieldValue(text: unknown, step: FormatStep, options: FormatOptions): unknown {
        const shaped = step === 'format' && typeof text === 'string' && text ? this.shapeText(text, options) : text;
        return super.formatTextFieldValue(shaped, step, options);
      }

      /** Puts the third word in parentheses, and asks for it with a placeholder as soon as both names are there. */
      private shapeText(text: string, { oldValue, setCaretPos, unsetCaretPos }: FormatOptions): string {
        const clean = unsetCaretPos(text).replace(/^[^\p{L}\p{N}_]+/u, '');
        const [firstName, lastName, typedEmail] = splitAttendeeText(clean);
        const [, , formerEmail] = splitAttendeeText(typeof oldValue === 'string' ? unsetCaretPos(oldValue) : '');
        // Whoever types the parenthesis too finds it there already.
        const isAsked = !formerEmail || /\(\s*\(/.test(clean);
        const email = typedEmail === '' && isAsked ? PLACEHOLDER : typedEmail;
        if (!email) return typedEmail === undefined ? clean : [firstName, lastName].join(' ');
        const shaped = `${firstName} ${lastName} (${email})`;
        return setCaretPos(shaped, email === PLACEHOLDER ? PLACEHOLDER_SELECTION : BEFORE_PARENTHESIS);
      }

      override renderRow(option: FormattedOption): ReactNode {
        return (
          // The press is for the option around it.
          <View pointerEvents="none" style={this.style('patientRow')}>
            <PatientRow patient={option.value as UserRecord} hideControls />
          </View>
        );
      }
    },
  AutoCompleteField,
);
