import type { ReactNode } from 'react';
import { Image } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { getMediaAsset } from '#/core/assets';
import type { DialogButtons } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import { GenericModal } from '#/ui/toolkit/dialogs/generic-modal/generic-modal';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { cvcLocationModalStyles } from './cvc-location-modal-styles';

/** Shows where a payment card's security code is printed. */
export const CVCLocationModal = componentFactory(
  'CVCLocationModal',
  ({ Parent }) =>
    class CVCLocationModal extends Parent {
      override styleSheet = cvcLocationModalStyles;

      override getDialogAttributes() {
        return {
          ...super.getDialogAttributes(),
          'aria-labelledby': undefined,
          'aria-label': this.langTerm('where_is_cvc'),
        };
      }

      override getButtons(): DialogButtons {
        return [
          {
            caption: this.langTerm('close'),
            testID: 'cvcLocationModalClose',
            onPress: (press) => this.resolve(undefined, 1, press),
          },
        ];
      }

      override getContent(): ReactNode {
        return (
          <>
            <AdvancedText style={this.style('contentText', 'whereText')}>{this.langTerm('where_is_cvc')}</AdvancedText>
            <Image aria-hidden source={getMediaAsset('cvc-code')} resizeMode="contain" style={this.style('picture')} />
            <AdvancedText style={this.style('contentText')}>
              {this.langTerm('on_the_front_on_amex_cards', '({term})')}
            </AdvancedText>
          </>
        );
      }
    },
  GenericModal,
);
