import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { noPharmacyViewStyles } from './no-pharmacy-view-styles';

export interface NoPharmacyViewProps extends BaseProps {
  message?: string;
}

/** Stands where a `PharmacyRow` would, for somebody without a pharmacy. */
export const NoPharmacyView = componentFactory(
  'NoPharmacyView',
  ({ Parent }) =>
    class NoPharmacyView extends Parent {
      declare readonly props: NoPharmacyViewProps;
      override styleSheet = noPharmacyViewStyles;

      override render(): ReactNode {
        const { message = '', style, testID } = this.props;
        return (
          <View style={this.style('row', style)} testID={testID}>
            <AdvancedText style={this.style('message')}>{` ${message} `}</AdvancedText>
          </View>
        );
      }
    },
);
