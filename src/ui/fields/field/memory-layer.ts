import { componentFactory } from '#/component/component-factory';
import { TypingMemory } from '#/component/typing-memory';
import { OptionsLayer } from './options-layer';

/** The third layer of `Field`: what was typed into a page's form is there again when the person comes back to the page. */
export const MemoryLayer = componentFactory(
  'FieldMemoryLayer',
  ({ Parent }) =>
    class MemoryLayer extends Parent {
      private typed: unknown;
      private firstDefault: unknown;

      override componentMounted(): void {
        super.componentMounted();
        this.firstDefault = this.props.defaultValue;
        // After the page has noted what its form held at first, or it would take this for saved.
        this.delay(this.restoreTyped);
      }

      private restoreTyped(): void {
        const typed = this.isRemembered() ? this.takeBackTyped(this.getNameInMemory(), this.getStart()) : undefined;
        // As if typed anew, since the page may follow it.
        if (typed !== undefined) this.value(typed, { userInitiated: true });
      }

      override onValueChange(value: unknown, userInitiated: boolean, event?: unknown): unknown {
        if (userInitiated) this.remember(value);
        // The page has put something else there, as when it empties a form that has been sent.
        else if (!this.isSameValue(value, this.typed)) this.forgetTyped();
        return super.onValueChange(value, userInitiated, event);
      }

      override componentUnmounting(): void {
        // A form that closes on a page that stays was saved or given up.
        if (!this.getParentPage()?.hasBeenLeft?.()) this.forgetTyped();
        super.componentUnmounting();
      }

      private forgetTyped(): void {
        if (this.typed !== undefined) this.remember(undefined);
      }

      private remember(typed: unknown): void {
        if (!this.isRemembered()) return;
        this.typed = typed;
        this.noteTyped(this.getNameInMemory(), typed, this.getStart());
      }

      /** No field outside a form, and no part of another field, which remembers the whole. Secrets override it. */
      isRemembered(): boolean {
        const { parentForm, parentField } = this.context;
        return Boolean(parentForm && !parentField && !this.props.skipFormRegistration);
      }

      private getNameInMemory(): string {
        return [this.context.parentForm?.props.about, this.props.testID, this.props.field].join();
      }

      /** A later default changes nothing in the field, and may repeat what was typed. */
      private getStart(): unknown {
        return this.props.value ?? this.firstDefault ?? null;
      }
    },
  { parent: OptionsLayer, mixins: [TypingMemory] },
);
