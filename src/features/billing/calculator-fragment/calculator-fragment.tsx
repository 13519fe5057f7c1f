import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { formatMoney, toCents } from '#/core/validation/formatters';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { CalculatorFragmentStyles } from './calculator-fragment-styles';
import { toAmountText, typeKey } from './typed-amount';

const KEYS = [
  ['1', '2', '3'],
  ['4', '5', '6'],
  ['7', '8', '9'],
  ['00', '0', '<'],
];

interface CalculatorFragmentProps extends ComponentProps {
  disabled?: boolean;
  /** The person has pressed a key, be it 0. */
  onType?: () => unknown;
}

/** A keypad for the amount to charge. It starts from the price of the current visit, which the first key replaces. */
export const CalculatorFragment = componentFactory(
  'CalculatorFragment',
  ({ Parent }) =>
    class CalculatorFragment extends Parent {
      declare readonly props: CalculatorFragmentProps;
      override styleSheet = CalculatorFragmentStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const visit = selectors.getCurrentVisit(state);
        return {
          ...super.resolveState(args),
          ...this.getState<{ typedPrice?: string }>({ typedPrice: undefined }),
          pricing: visit && selectors.getVisitPricing(state, visit),
        };
      }

      type(key: string): void {
        this.setState(({ typedPrice = '' }) => ({ typedPrice: typeKey(typedPrice, key) }));
        this.callProvidedCallback('onType');
      }

      erase(): void {
        this.setState(({ typedPrice = '' }) => ({ typedPrice: typedPrice.slice(0, -1) }));
        this.callProvidedCallback('onType');
      }

      /** In cents. */
      getPrice(): number {
        const { typedPrice, pricing } = this.getState();
        return typedPrice === undefined ? toCents(pricing?.price ?? 0) : Number(typedPrice);
      }

      /** As the server takes it, such as "25.50". */
      getFormattedPrice(cents = this.getPrice()): string {
        return toAmountText(cents);
      }

      private renderDisplay(): ReactNode {
        const cents = this.getPrice();
        const [units = '', fraction] = toAmountText(cents).split('.');
        return (
          <View
            accessible
            role="status"
            aria-label={formatMoney(cents / 100)}
            testID="amount"
            style={this.style('display')}
          >
            <AdvancedText style={this.style('smallDigits')}>$</AdvancedText>
            <AdvancedText style={this.style('largeDigits')}>
              {Number(units).toLocaleString().padStart(2, '0')}
            </AdvancedText>
            <AdvancedText style={this.style('smallDigits')}>{fraction}</AdvancedText>
          </View>
        );
      }

      renderDigitButton(key: string): ReactNode {
        const erases = key === '<';
        return (
          <Button
            key={key}
            caption={key}
            accessibilityLabel={erases ? this.langTerm('delete') : undefined}
            eventID="billingCalculator"
            testID={`calculatorKey-${erases ? 'erase' : key}`}
            disableWaiting
            disabled={this.props.disabled}
            style={this.style('key')}
            internalContainerStyle={this.style('keyBox')}
            captionStyle={this.style('keyCaption')}
            onPress={() => (erases ? this.erase() : this.type(key))}
          />
        );
      }

      override render(): ReactNode {
        return (
          <View style={this.style('container')}>
            {this.renderDisplay()}
            <View style={this.style('keys')}>
              {KEYS.map((row) => (
                <View key={row[0]} style={this.style('row')}>
                  {row.map(this.renderDigitButton)}
                </View>
              ))}
            </View>
          </View>
        );
      }
    },
);
