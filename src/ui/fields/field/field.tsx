import { createRef, type ReactNode } from 'react';
import { View, type ViewProps } from 'react-native';
import type { AnalyticsEvent } from '#/api/analytics/analytics-event';
import type { ComponentContext } from '#/component/component-context';
import { componentFactory } from '#/component/component-factory';
import type { FocusableComponent, FocusReference } from '#/component/focusable';
import { filterProps } from '#/framework/component/props';
import { flattenStyle, type Style, type StyleValue } from '#/framework/theme/style';
import type { FieldHandle } from './field-props';
import { fieldStyles } from './field-styles';
import { MemoryLayer } from './memory-layer';

/** Long enough for the focus to come back, or for a press inside the field to arrive. */
const BLUR_DELAY = 25;

export type WithoutEvents<Props> = Omit<Props, `on${Capitalize<string>}`>;

/** The base of every input. This layer joins the form and handles the focus; see also value-layer, options-layer and memory-layer. */
export const Field = componentFactory(
  'Field',
  ({ Parent }) =>
    class Field extends Parent {
      override styleSheet = fieldStyles;
      private valueAtFocus: unknown;
      private readonly view = createRef<View>();

      override resolveProps(given: this['props']): this['props'] {
        const props = super.resolveProps(given);
        if (props.field || typeof props.caption !== 'string') return props;
        return { ...props, field: props.caption.toLowerCase().replace(/\W+/g, '_') };
      }

      override onPropsUpdated(props: this['props'], previous: Partial<this['props']>, initial: boolean): void {
        super.onPropsUpdated(props, previous, initial);
        if (!props.componentFlags) return;
        const { disabled, error } = props;
        this.setComponentFlagsFromObject({ focussed: false, disabled, error, ...props.componentFlags });
      }

      override provideContext(): ComponentContext {
        return { ...super.provideContext(), parentField: this };
      }

      override componentMounting(): void {
        super.componentMounting();
        if (!this.props.skipFormRegistration) this.getParentForm()?.registerFormField(this);
      }

      override componentUnmounting(): void {
        this.getParentForm()?.unregisterFormField(this);
        super.componentUnmounting();
      }

      getParentField(): FieldHandle | undefined {
        return this.context.parentField;
      }

      /** The `ref` for the inner input. */
      setFieldReference(input: FocusReference | null): void {
        this.setReference('_fieldInstance', input);
        this.props.inputRef?.(input);
      }

      getView(): View | null {
        return this.view.current;
      }

      getFieldReference(): FocusReference | undefined {
        return this.getReference('_fieldInstance');
      }

      override getFocusableReference(): FocusReference | undefined {
        return this.getFieldReference();
      }

      override getFocusableContext(all?: boolean): FocusableComponent[] | undefined {
        return this.getParentForm()?.getFocusableContext(all);
      }

      override canReceiveFocus(): boolean {
        const { disabled, viewOnly, skipFormRegistration, hidden } = this.props;
        return !(disabled || viewOnly || skipFormRegistration || hidden);
      }

      /** The person can't change the value. */
      isLocked(): boolean {
        return this.isFlagDisabled() || Boolean(this.props.viewOnly);
      }

      override defaultOnFocusHandler(event?: unknown): false | undefined {
        this.valueAtFocus = this.value();
        this.reportFieldEvent('focussed');
        this.triggerUserInteraction();
        return super.defaultOnFocusHandler(event, [event, this.valueAtFocus, this.getFieldReference(), this]);
      }

      override defaultOnBlurHandler(event?: unknown): false | undefined {
        const value = this.value();
        if (value !== this.valueAtFocus) this.reportFieldEvent('changed');
        this.valueAtFocus = value;
        this.reportFieldEvent('blurred');
        this.value(this.value(undefined, { format: 'format' }));
        return super.defaultOnBlurHandler(event, [event, value, this.getFieldReference(), this], BLUR_DELAY);
      }

      /** Moves the focus on to the form's next field, unless the property of this name answers false. */
      onSubmitEditing(value?: unknown, event?: unknown, reverse = false): false | undefined {
        if (this.props.onSubmitEditing?.(value, event, reverse, this) === false) return false;
        const components = this.getFocusableContext(true) ?? [];
        const request = { reverseOrder: reverse, focussedComponent: this, components };
        this.getApp().focusNextComponent(event instanceof Object ? { ...request, event } : request);
        return undefined;
      }

      focusNextField(value?: unknown, event?: unknown, reverse = false): false | undefined {
        return this.onSubmitEditing(value, event, reverse);
      }

      onClearIconPress(event?: unknown): unknown {
        const actionTarget = `clear-${this.getFieldName() ?? ''}`;
        this.triggerAnalyticsEvent({ action: 'selected', actionTarget, targetType: 'button' });
        this.clearValue(true);
        return this.props.onClearIconPress?.(event);
      }

      override triggerAnalyticsEvent(event: AnalyticsEvent): void {
        super.triggerAnalyticsEvent({ targetName: this.getFieldName(), ...event });
      }

      /** For handing the properties on to an inner control. */
      propsWithoutEvents<Props extends object = this['props']>(props?: Props): WithoutEvents<Props>;
      propsWithoutEvents(props: object = this.props): object {
        return filterProps((name) => !/^on[A-Z]/.test(name), props);
      }

      getInputWrapperStyles(style?: StyleValue): Style {
        return flattenStyle([style, this.props.inputWrapperStyle]);
      }

      /** For the view around the whole field. */
      getViewProps(): ViewProps {
        return {};
      }

      override render(children?: ReactNode): ReactNode {
        const { theme = 'default', hidden, wrapperStyle } = this.props;
        const names = this.generateStyleNames(theme, 'fieldWrapper', this.getComponentFlagsAsArray());
        return (
          <View
            ref={this.view}
            style={this.style(names, hidden && 'hiddenField', wrapperStyle)}
            {...this.getViewProps()}
          >
            {this.getChildren(children)}
          </View>
        );
      }
    },
  MemoryLayer,
);
