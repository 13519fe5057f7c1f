import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { FunFact } from '#/api/routes/fun-fact-routes';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { firstOf, shuffleArray } from '#/core/utils/lists';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import type { PressRecord } from '#/ui/toolkit/buttons/touchable/touchable';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { funFactsStyles } from './fun-facts-styles';

export interface FunFactsProps extends BaseProps {
  /** In every language; the server's unless given. */
  facts?: readonly FunFact[];
  /** The card doesn't hide itself. */
  onClose?: (press: PressRecord) => unknown;
}

/** One fact in the reader's language, on a card over the lower end of its parent. */
export const FunFacts = componentFactory(
  'FunFacts',
  ({ Parent }) =>
    class FunFacts extends Parent {
      declare readonly props: FunFactsProps;
      override styleSheet = funFactsStyles;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState<{ fact?: string }>({ fact: undefined }) };
      }

      override componentMounting(): void {
        super.componentMounting();
        const { facts } = this.props;
        if (facts?.length) this.setState({ fact: this.getRandomFact(facts) });
        else this.runHandler(this.loadFact);
      }

      /** A card for amusement has no failure to tell of. */
      private async loadFact(): Promise<void> {
        const facts = await this.ombrixAPI('getFunFacts').catch(() => undefined);
        this.setState({ fact: this.getRandomFact(facts ?? []) });
      }

      getRandomFact(facts: readonly FunFact[]): string | undefined {
        const locale = this.getCurrentLocale();
        return firstOf(shuffleArray(facts.filter((record) => record.locale === locale)))?.fact;
      }

      onCloseButtonPress(press: PressRecord): unknown {
        return this.callProvidedCallback('onClose', press);
      }

      override render(): ReactNode {
        const { fact } = this.getState();
        if (!fact) return null;
        return (
          <View style={this.style('container', this.props.style)}>
            <View style={this.style('card')}>
              <Icon icon="light" style={this.style('bulb')} />
              <View style={this.style('texts')}>
                <AdvancedText role="heading" style={this.style('heading')}>
                  {this.langTerm('did_you_know', '{^^^term}')}
                </AdvancedText>
                <AdvancedText>{fact}</AdvancedText>
              </View>
              <View style={this.style('closeButton')}>
                <IconButton
                  icon="close"
                  size={this.styleProp('FONT_SIZE_XSMALL')}
                  testID="funFactsClose"
                  aria-label={this.langTerm('close')}
                  onPress={this.onCloseButtonPress}
                />
              </View>
            </View>
          </View>
        );
      }
    },
);
