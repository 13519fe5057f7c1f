import type { TextInputChangeEvent, TextInputSelectionChangeEvent } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { FocusReference } from '#/component/focusable';
import { get } from '#/core/utils/records';
import { toText } from '#/core/utils/text';
import type { FormatStep } from '#/core/validation/formatters';
import type { ValidatorOptions } from '#/core/validation/validators';
import { getSelectionRange, type SelectionRange, unsetCaretPos } from '#/ui/fields/field/caret';
import { Field } from '#/ui/fields/field/field';
import type { FormatOptions } from '#/ui/fields/field/field-props';
import {
  caretAfter,
  deleteBeyondSeparator,
  describeEdit,
  followPlace,
  measureEdit,
  type TextEdit,
  textAfter,
} from './text-edit';
import type { TextFieldProps } from './text-field-props';

/** No mask drops more than this many characters for each that it keeps. */
const LONGEST_PASTE_FACTOR = 4;

/** In milliseconds. So long after others' words have come up, every key is pressed on them. */
const LONGEST_KEY_DELAY = 2000;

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
      /** The text that the latest edit was made on. */
      changedText = '';
      /** What stood in the input until somebody else's words came up. A phone takes them in a moment later. */
      private replacedText: string | undefined;
      private replacedAt = 0;
      /** As the input has last told, or was told. */
      private selection: SelectionRange | undefined;
      /** Where it belongs in a text that is on its way to the screen, and that the person has not typed. */
      private nextSelection: SelectionRange | undefined;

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

      /** A phone's keyboard leaves a blank after each word that it suggests. On the screen it stays, for whoever types on. */
      override validate(value: unknown, options?: ValidatorOptions): Promise<unknown> {
        if (typeof value !== 'string' || this.props.secureTextEntry) return super.validate(value, options);
        const text = value.trim();
        if (text !== value) this.value(text, { userInitiated: true, skipStateUpdate: this.isFlagFocussed() });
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

      /** Somebody else's words may come up while the person types. */
      override onPropUpdated_value(value: unknown, previous?: unknown, initial?: boolean): void {
        // Mostly it is what the person has just typed.
        const isNews = !initial && this.isFlagFocussed() && !this.isSameValue(value, this.value());
        const before = isNews ? this.getNativeFieldValue().value : '';
        super.onPropUpdated_value(value, previous, initial);
        if (!isNews) return;
        const after = this.getNativeFieldValue().value;
        if (after === before) return;
        this.replacedText = before;
        this.replacedAt = Date.now();
        const caret = this.pendingEdit && caretAfter(this.pendingEdit.edit, before);
        const selection = caret === undefined ? this.selection : [caret, caret];
        this.nextSelection = selection?.map((place) => followPlace(place, before, after)) as SelectionRange | undefined;
      }

      /** A browser's Tab key selects the whole text. It stays selected when the field shows another one for editing. */
      override defaultOnFocusHandler(event?: unknown): false | undefined {
        const { value: before } = this.getNativeFieldValue();
        const isAllSelected =
          get(event, 'target.selectionStart') === 0 && get(event, 'target.selectionEnd') === before.length;
        const answer = super.defaultOnFocusHandler(event);
        const { value: after } = this.getNativeFieldValue();
        if (isAllSelected && after !== before) this.nextSelection = [0, after.length];
        return answer;
      }

      onSelectionChange({ nativeEvent }: TextInputSelectionChangeEvent): void {
        this.selection = [nativeEvent.selection.start, nativeEvent.selection.end];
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
        this.changedText = this.findChangedText(typed);
        const made = { ...describeEdit(this.changedText, typed, caret), forward };
        const edit = this.hasMask() ? this.limitEdit(this.adjustEdit(made)) : made;
        this.pendingEdit = { edit, typed };
        this.value(textAfter(edit), { userInitiated: true, event });
      }

      private findChangedText(typed: string): string {
        const { value } = this.getNativeFieldValue();
        const { replacedText = typed } = this;
        this.replacedText = undefined;
        if (replacedText === typed || Date.now() > this.replacedAt + LONGEST_KEY_DELAY) return value;
        return measureEdit(replacedText, typed) < measureEdit(value, typed) ? replacedText : value;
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
        const { pendingEdit: pending, nextSelection } = this;
        this.pendingEdit = undefined;
        this.nextSelection = undefined;
        if (!this.getInput()?.setSelection) this.replacedText = undefined;
        if (!this.isFlagFocussed()) return;

        const { value, selectionRange } = this.getNativeFieldValue();
        const markedText = selectionRange && `${selectionRange.join()} ${value}`;
        if (selectionRange) {
          // Only when they are new, or the person could never move the caret away from the markers.
          if (pending || markedText !== this.lastMarkedText) this.select(...selectionRange);
        } else if (nextSelection) {
          this.select(...nextSelection);
        } else if (pending) {
          const caret = caretAfter(pending.edit, value);
          // An input whose text is replaced sends its caret to the end.
          if (pending.typed !== value) this.select(caret, caret);
          else this.selection = [caret, caret];
        }
        this.lastMarkedText = markedText;
      }

      private getInput(): SelectableInput | undefined {
        return this.getFieldReference();
      }

      private select(start: number, end: number): void {
        this.selection = [start, end];
        const input = this.getInput();
        // A browser's e-mail input throws when it is asked to place its caret.
        if (get(input, 'type') === 'email') return;
        (input?.setSelection ?? input?.setSelectionRange)?.call(input, start, end);
      }
    },
  Field,
);
