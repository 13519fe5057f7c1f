import { componentFactory } from '#/component/component-factory';
import { TypingMemory } from '#/component/typing-memory';
import { get } from '#/core/utils/records';
import { OptionsLayer } from './options-layer';

const SECRET_NAME = /password|^cc-(number|csc)$/;

/** The third layer of `Field`: what was typed into a page's form is there again when the person comes back to the page. */
export const MemoryLayer = componentFactory(
  'FieldMemoryLayer',
  ({ Parent }) =>
    class MemoryLayer extends Parent {
      override componentMounted(): void {
        super.componentMounted();
        // After the page has noted what its form held at first, or it would take this for saved.
        this.delay(this.restoreTyped);
      }

      private restoreTyped(): void {
        const typed = this.isRemembered() ? this.takeBackTyped(this.getNameInMemory(), this.getStart()) : undefined;
        // As if typed anew, since the page may follow it.
        if (typed !== undefined) this.value(typed, { userInitiated: true });
      }

      override onValueChange(value: unknown, userInitiated: boolean, event?: unknown): unknown {
        if (userInitiated && this.isRemembered()) this.noteTyped(this.getNameInMemory(), value, this.getStart());
        return super.onValueChange(value, userInitiated, event);
      }

      /** No secret, no field outside a form, and no part of another field, which remembers the whole. */
      private isRemembered(): boolean {
        const { parentForm, parentField } = this.context;
        const isSecret = SECRET_NAME.test(get(this.props, 'name', ''));
        return Boolean(parentForm && !parentField && !this.props.skipFormRegistration) && !isSecret;
      }

      private getNameInMemory(): string {
        return [this.props.testID, this.props.field].join();
      }

      private getStart(): unknown {
        return this.props.value ?? this.props.defaultValue ?? null;
      }
    },
  { parent: OptionsLayer, mixins: [TypingMemory] },
);
