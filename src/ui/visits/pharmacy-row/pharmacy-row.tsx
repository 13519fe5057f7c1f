import type { ReactNode } from 'react';
import { type Role, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { PharmacyRecord } from '#/core/records/pharmacy';
import { isFilled } from '#/core/utils/records';
import { prettify } from '#/core/utils/text';
import type { StyleValue } from '#/framework/theme/style';
import type { PressRecord } from '#/ui/toolkit/buttons/touchable/touchable';
import { GenericRow, type GenericRowProps } from '#/ui/toolkit/lists/generic-row/generic-row';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { NAME_LINES } from '#/ui/toolkit/text/advanced-text/name-lines';
import { pharmacyNameFormatter } from './pharmacy-name';
import { pharmacyRowStyles } from './pharmacy-row-styles';

/** A stored pharmacy, or one with the directory's own field names. */
export type ListedPharmacy = PharmacyRecord & Partial<Record<'store_name' | 'address1' | 'zip_code', string | null>>;

export interface PharmacyRowProps extends GenericRowProps {
  pharmacy?: ListedPharmacy | null;
  /** Without it the row takes no presses. */
  selectable?: boolean;
  hideIcon?: boolean;
  onSelect?: (selection: PressRecord & { pharmacy: ListedPharmacy }) => unknown;
  pharmacyContainerStyle?: StyleValue;
  infoContainerStyle?: StyleValue;
  iconContainerStyle?: StyleValue;
  iconStyle?: StyleValue;
  captionStyle?: StyleValue;
  addressStyle?: StyleValue;
}

/** A pharmacy's name and address. */
export const PharmacyRow = componentFactory(
  'PharmacyRow',
  ({ Parent }) =>
    class PharmacyRow extends Parent {
      declare readonly props: PharmacyRowProps;
      override styleSheet = pharmacyRowStyles;

      override getRowRole(): Role {
        return this.props.selectable && !this.props.children ? 'button' : 'group';
      }

      override ignoresPresses(): boolean {
        return !this.props.selectable || super.ignoresPresses();
      }

      override onPress({ event }: PressRecord): unknown {
        const { pharmacy } = this.props;
        return pharmacy && this.callProvidedCallback('onSelect', { event, pharmacy });
      }

      private renderInfo(pharmacy: ListedPharmacy): ReactNode {
        const { infoContainerStyle, captionStyle, addressStyle } = this.props;
        const name = pharmacy.store_name || pharmacy.name;
        const street = prettify((pharmacy.address1 || pharmacy.line1)?.toLowerCase(), true).replaceAll('.', '');
        const region = [pharmacy.state, pharmacy.zip_code || pharmacy.zip].filter(Boolean).join(' ');
        return (
          <View style={this.style('infoContainer', infoContainerStyle)}>
            <AdvancedText numberOfLines={NAME_LINES} style={this.style('caption', captionStyle)}>
              {name ? pharmacyNameFormatter(name) : this.langTerm('no_pharmacy_set')}
            </AdvancedText>
            <AdvancedText numberOfLines={this.styleProp('DETAIL_LINES')} style={this.style('address', addressStyle)}>
              {street}
            </AdvancedText>
            <AdvancedText numberOfLines={1} style={this.style('address', addressStyle)}>
              {region}
            </AdvancedText>
          </View>
        );
      }

      override render(): ReactNode {
        const { pharmacy, hideIcon, pharmacyContainerStyle, iconStyle, iconContainerStyle, children } = this.props;
        if (!isFilled(pharmacy)) return null;
        return super.render(
          <>
            <View style={this.style('pharmacyContainer', pharmacyContainerStyle)}>
              {!hideIcon && (
                <Icon
                  icon="shop"
                  style={this.style('icon', iconStyle)}
                  containerStyle={this.style('iconContainer', iconContainerStyle)}
                />
              )}
              {this.renderInfo(pharmacy)}
            </View>
            {children}
          </>,
        );
      }
    },
  GenericRow,
);
