import type { ReactNode } from 'react';
import { Image } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import { getMediaAsset, hasMediaAsset } from '#/core/assets';
import { prettify } from '#/core/utils/text';
import type { StyleValue } from '#/framework/theme/style';
import { identifyCardType } from './card-types';
import { cCSymbolStyles } from './cc-symbol-styles';

interface CCSymbolProps extends BaseProps {
  cardNumber?: string | null;
  /** A card type's name; found from the number unless given. */
  ccType?: string | null;
  style?: StyleValue;
}

/** The picture of a payment card's brand. One that is not known has none. */
export const CCSymbol = componentFactory(
  'CCSymbol',
  ({ Parent }) =>
    class CCSymbol extends Parent {
      declare readonly props: CCSymbolProps;
      override styleSheet = cCSymbolStyles;

      identifyCardType(cardNumber = this.props.cardNumber): string | undefined {
        return identifyCardType(cardNumber);
      }

      override render(): ReactNode {
        const type = (this.props.ccType || this.identifyCardType())?.toLowerCase();
        const picture = `images/${type}`;
        if (!type || !hasMediaAsset(picture)) return null;
        return (
          <Image
            aria-label={prettify(type)}
            source={getMediaAsset(picture)}
            resizeMode="contain"
            style={this.style('image', this.props.style)}
          />
        );
      }
    },
);
