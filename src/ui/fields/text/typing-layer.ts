import type { TextInputChangeEvent } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { FocusReference } from '#/component/focusable';
import { get } from '#/core/utils/records';
import { toText } from '#/core/utils/text';
import type { FormatStep } from '#/core/validation/formatters';
import type { ValidatorOptions } from '#/core/validation/validators';
import { getSelectionRange, type SelectionRange, unsetCaretPos } from '#/ui/fields/field/caret';
import { Field } from '#/ui/fields/field/field';
import type { FormatOptions } from '#/ui/fields/field/field-props';
import { caretAfter, deleteBeyondSeparator, describeEdit, type TextEdit, textAfter } from './text-edit';
import type { TextFieldProps } from './text-field-props';

/** No mask drops more than this many characters for each that it keeps. */
const LONGEST_PASTE_FACTOR = 4;

/** A phone's input has the first, a browser's the second. */
interface SelectableInput extends FocusReference {
  setSelection?(start: number, end: number): void;
  setSelectionRange?(start: number, end: number): void;
}

/** The lower layer of `TextField`: from a keystroke to the value, and back to the text and the caret. */
export const TypingLayer = componentFactory(
  'TextFieldTypingLayer',
  ({ Parent }) =>
    class TypingLayer extends Parent {
      declare readonly props: TextFieldProps;
      private changeEvent: TextInputChangeEvent | undefined;
      /** The edit that is on its way to the screen, and the text that it left in the input. */
      private pendingEdit: { edit: TextEdit; typed: string } | undefined;
      private lastMarkedText: string | undefined;

      /** While its page slides in too, or the input would fall back to its former text with each key. */
      override areUpdatesFrozen(): boolean {
        return !this.isFlagFocussed() && super.areUpdatesFrozen();
      }

      /** True for a field that shows more than is typed: `maxLength` then limits the formatted text, not a paste. */
      hasMask(): boolean {
        return false;
      }

      /** Lets a masked field mend an edit before it is formatted. */
      adjustEdit(edit: TextEdit): TextEdit {
        return deleteBeyondSeparator(edit);
      }

      override formatValue(value: unknown, step: FormatStep, options: FormatOptions): unknown {
        const isFinal = step === 'unformat' && !options.focussed && typeof value === 'string';
        return super.formatValue(isFinal ? unsetCaretPos(value).trim() : value, step, options);
      }

      /** Whoever sends the form is done typing. A phone's keyboard leaves a blank after each word that it suggests. */
      override validate(value: unknown, options?: ValidatorOptions): Promise<unknown> {
        if (typeof value !== 'string' || this.props.secureTextEntry) return super.validate(value, options);
        const text = value.trim();
        if (text !== value) this.value(text, { userInitiated: true });
        return super.validate(text, options);
      }

      getNativeFieldValue(): { value: string; selectionRange: SelectionRange | undefined } {
        const marked = toText(this.value(undefined, { format: 'format' }));
        return { value: unsetCaretPos(marked), selectionRange: getSelectionRange(marked) };
      }

      /** What the input would show for this typed text. */
      previewText(typed: string): string {
        return unsetCaretPos(toText(this._formatValue(typed, 'format', { userInitiated: true })));
      }

      /** Arrives just before `onChangeText`, and alone knows where the caret is. */
      onInputChange(event: TextInputChangeEvent): void {
        this.changeEvent = event;
      }

      onChangeText(typed: string, event = this.changeEvent): void {
        this.changeEvent = undefined;
        // A long text takes longer than a session lasts unused.
        this.triggerUserInteraction();
        const caret = get<number>(event, 'nativeEvent.selection.end') ?? get<number>(event, 'target.selectionEnd');
        const forward = get(event, 'nativeEvent.inputType') === 'deleteContentForward';
        const made = { ...describeEdit(this.getNativeFieldValue().value, typed, caret), forward };
        const edit = this.hasMask() ? this.limitEdit(this.adjustEdit(made)) : made;
        this.pendingEdit = { edit, typed };
        this.value(textAfter(edit), { userInitiated: true, event });
      }

      /** Cuts what was inserted, never what stood there before. */
      private limitEdit(edit: TextEdit): TextEdit {
        const { maxLength } = this.props;
        if (!maxLength) return edit;
        let inserted = edit.inserted.slice(0, maxLength * LONGEST_PASTE_FACTOR);
        while (inserted && this.previewText(edit.head + inserted + edit.tail).length > maxLength) {
          inserted = inserted.slice(0, -1);
        }
        return { ...edit, inserted };
      }

      override componentUpdated(): void {
        super.componentUpdated();
        const pending = this.pendingEdit;
        this.pendingEdit = undefined;
        if (!this.isFlagFocussed()) return;

        const { value, selectionRange } = this.getNativeFieldValue();
        const markedText = selectionRange && `${selectionRange.join()} ${value}`;
        if (selectionRange) {
          // Only when they are new, or the person could never move the caret away from the markers.
          if (pending || markedText !== this.lastMarkedText) this.select(...selectionRange);
        } else if (pending && pending.typed !== value) {
          // An input whose text is replaced sends its caret to the end.
          const caret = caretAfter(pending.edit, value);
          this.select(caret, caret);
        }
        this.lastMarkedText = markedText;
      }

      private select(start: number, end: number): void {
        const input: SelectableInput | undefined = this.getFieldReference();
        // A browser's e-mail input throws when it is asked to place its caret.
        if (get(input, 'type') === 'email') return;
        (input?.setSelection ?? input?.setSelectionRange)?.call(input, start, end);
      }
    },
  Field,
);
