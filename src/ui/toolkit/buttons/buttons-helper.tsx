import type { ReactNode } from 'react';
import { mixinFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import { extendDeep, isRecord } from '#/core/utils/records';
import type { StyleValue } from '#/framework/theme/style';
import { Button } from './button/button';
import type { ButtonProps } from './button/button-props';
import { NavigationButtons } from './navigation-buttons/navigation-buttons';

/** The values that a host's buttons depend on, such as `{ waiting }`. */
export type ButtonArguments = Record<string, unknown>;

export interface ButtonDefinition extends ButtonProps {
  /** The key under which `buttonProps` adjusts this button. */
  name?: string;
  shouldShow?: (button: ButtonDefinition, args: ButtonArguments, host: object) => unknown;
}

export type ButtonDefinitions = readonly (ButtonDefinition | false | null | undefined)[];

export interface ButtonsHelperProps {
  /** Replaces the host's buttons. */
  buttons?:
    | ButtonDefinitions
    | ((own: ButtonDefinitions, args: ButtonArguments, host: object) => ButtonDefinitions | null | undefined);
  /** Changes to buttons by name, or a function that changes each definition in place. */
  buttonProps?:
    | Record<string, Partial<ButtonDefinition> | undefined>
    | ((button: ButtonDefinition, args: ButtonArguments, host: object) => unknown);
  buttonContainerStyle?: StyleValue;
}

/** Lets a component declare its closing buttons as a list, which its user can replace or adjust through properties. */
export const ButtonsHelper = mixinFactory(
  'ButtonsHelper',
  ({ Parent }) =>
    class ButtonsHelper extends Parent {
      declare readonly props: ComponentProps & ButtonsHelperProps;

      /** The host's own buttons. They are asked for at every drawing, so they may depend on anything. */
      getButtons(_args: ButtonArguments): ButtonDefinitions {
        return [];
      }

      /** What `getButtons`, every `shouldShow` and the functions among the properties are told. */
      getButtonArguments(): ButtonArguments {
        return {};
      }

      /** Runs the host's `onBack` where it has one. */
      getBackButtonDefinition(overrides?: ButtonDefinition): ButtonDefinition {
        return {
          name: 'back',
          isAside: true,
          eventID: 'back',
          testID: 'back',
          caption: this.langTerm('back'),
          onPress: (press) =>
            'onBack' in this && typeof this.onBack === 'function' ? this.onBack(press) : this.navigateBack(),
          shouldShow: () => this.canNavigateBack(),
          ...overrides,
        };
      }

      _getButtons(): ButtonDefinition[] {
        const args = this.getButtonArguments();
        const own = this.getButtons(args);
        const { buttons = own } = this.props;
        const definitions = typeof buttons === 'function' ? buttons.call(this, own, args, this) : buttons;
        return (definitions ?? [])
          .flatMap((definition) => (definition ? [this.adjustButton(definition, args)] : []))
          .filter((button) => !button.shouldShow || button.shouldShow.call(this, button, args, this));
      }

      _renderButtons(options?: { buttons?: ButtonDefinition[] }): ReactNode {
        return this.renderButtons({ buttons: options?.buttons ?? this._getButtons() });
      }

      renderButtons({ buttons }: { buttons: ButtonDefinition[] }): ReactNode {
        return (
          <NavigationButtons vertical style={this.style('buttonsContainer', this.props.buttonContainerStyle)}>
            {buttons.map(({ name, shouldShow: _shouldShow, ...button }, index) => (
              // By name where there is one, so that a running press stays with its button when another appears.
              <Button key={`button-${name ?? index}`} {...button} />
            ))}
          </NavigationButtons>
        );
      }

      private adjustButton(definition: ButtonDefinition, args: ButtonArguments): ButtonDefinition {
        const { buttonProps } = this.props;
        if (typeof buttonProps === 'function') {
          const button = { ...definition };
          buttonProps.call(this, button, args, this);
          return button;
        }
        const changes = definition.name ? buttonProps?.[definition.name] : undefined;
        if (!isRecord(changes)) return definition;

        // Only what changes is copied deeply: the definition may be shared, and may hold views.
        const changed = Object.entries(definition).filter(([name]) => name in changes);
        return { ...definition, ...extendDeep({}, Object.fromEntries(changed), changes) };
      }
    },
);
