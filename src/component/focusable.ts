import { mixinFactory } from './component-factory';
import type { BaseProps } from './component-props';

const BLUR_DELAY = 'focusableBlur';

/** What really takes the focus, such as a field's native input. */
export interface FocusReference {
  focus?(): unknown;
  blur?(): unknown;
}

export interface FocusReferenceRequest {
  reverse: boolean;
  blur: boolean;
  focus: boolean;
}

/** A component as the focus order sees it. */
export interface FocusableComponent {
  getComponentID(): string;
  focus(reverse?: boolean): unknown;
  blur(): unknown;
  canReceiveFocus(): boolean;
  getFocusableContext(all?: boolean): FocusableComponent[] | undefined;
}

/** Each callback vetoes its step by answering false. Declared as methods, so that a host may name its own arguments. */
export interface FocusableProps {
  focussed?: boolean;
  onRequestFocus?(reference: FocusReference | undefined, component: FocusableComponent, reverse: boolean): unknown;
  onRequestBlur?(reference: FocusReference | undefined, component: FocusableComponent): unknown;
  /** Gets the event and the component, unless the host passes other arguments. */
  onFocus?(...args: unknown[]): unknown;
  onBlur?(...args: unknown[]): unknown;
}

/** Keeps a component's `focussed` flag, and the application-wide record of who holds the focus. */
export const Focusable = mixinFactory(
  'Focusable',
  ({ Parent }) =>
    class Focusable extends Parent {
      declare readonly props: BaseProps & FocusableProps;

      getParentForm() {
        return this.context.parentForm;
      }

      /** The components among which the focus moves on from this one. */
      getFocusableContext(_all?: boolean): FocusableComponent[] | undefined {
        return undefined;
      }

      /** Without a reference the component is marked focussed directly; with one, when the reference reports it. */
      getFocusableReference(_request: FocusReferenceRequest): FocusReference | null | undefined {
        return undefined;
      }

      canReceiveFocus(): boolean {
        return true;
      }

      /** Marks the component focussed. Answers false when `onFocus` vetoes. */
      defaultOnFocusHandler(event?: unknown, callbackArguments: unknown[] = [event, this]): false | undefined {
        if (this.props.onFocus?.apply(this, callbackArguments) === false) return false;
        // A blur that is still pending would take the flag from an input that has the focus again.
        this.clearDelay(BLUR_DELAY);
        this.setCurrentlyFocussedComponent(this);
        this.setComponentFlagsFromObject({ focussed: true });
        return undefined;
      }

      /** Marks the component blurred, at once or after the delay. Answers false when `onBlur` vetoes. */
      defaultOnBlurHandler(
        event?: unknown,
        callbackArguments: unknown[] = [event, this],
        delay = 0,
      ): false | undefined {
        if (this.props.onBlur?.apply(this, callbackArguments) === false) return false;
        if (this.getCurrentlyFocussedComponent() === this) this.setCurrentlyFocussedComponent(null);
        const clearFlag = () => this.setComponentFlagsFromObject({ focussed: false });
        if (delay) this.delay(clearFlag, delay, BLUR_DELAY);
        else clearFlag();
        return undefined;
      }

      focus(reverse = false): false | undefined {
        // The flag outlasts a blur by a moment.
        if (this.isFlagFocussed() && this.getCurrentlyFocussedComponent() === this) return undefined;
        const reference = this.getFocusableReference({ reverse, blur: false, focus: true }) ?? undefined;
        if (this.props.onRequestFocus?.call(this, reference, this, reverse) === false) return false;
        this.clearDelay(BLUR_DELAY);
        this.setCurrentlyFocussedComponent(this);
        if (!reference?.focus) return this.defaultOnFocusHandler();
        reference.focus();
        return undefined;
      }

      blur(): false | undefined {
        if (!this.isFlagFocussed()) return undefined;
        const reference = this.getFocusableReference({ reverse: false, blur: true, focus: false }) ?? undefined;
        if (this.props.onRequestBlur?.call(this, reference, this) === false) return false;
        if (!reference?.blur) return this.defaultOnBlurHandler();
        reference.blur();
        return undefined;
      }
    },
);
