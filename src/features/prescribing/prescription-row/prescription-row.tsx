import type { ReactNode } from 'react';
import { type Role, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { PrescriptionRecord } from '#/core/records/prescription';
import { isSamePharmacy } from '#/features/pharmacy/pharmacies';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import type { PressRecord } from '#/ui/toolkit/buttons/touchable/touchable';
import { GenericRow, type GenericRowProps } from '#/ui/toolkit/lists/generic-row/generic-row';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { pharmacyNameFormatter } from '#/ui/visits/pharmacy-row/pharmacy-name';
import { getPrescriptionName } from '../prescription-name';
import { prescriptionRowStyles } from './prescription-row-styles';

export interface PrescriptionRowProps extends GenericRowProps {
  prescription: PrescriptionRecord;
  /** Leaves out the pharmacy, as long as it is the visit's present one. */
  hidePharmacyInfo?: boolean;
  /** Adds the directions to the patient, for whoever decides on the prescription. */
  showDirections?: boolean;
  showLeftIcon: boolean;
  onSelect?: (selection: PressRecord & { prescription: PrescriptionRecord }) => unknown;
  onEdit?: (selection: { prescription: PrescriptionRecord }) => unknown;
  onDelete?: (selection: { prescription: PrescriptionRecord }) => unknown;
}

/** One prescription: what it is, how much of it, and a mark that edits, removes or opens it. */
export const PrescriptionRow = componentFactory(
  'PrescriptionRow',
  ({ Parent }) =>
    class PrescriptionRow extends Parent {
      declare readonly props: PrescriptionRowProps;
      static defaultProps = { showLeftIcon: true } satisfies Partial<PrescriptionRowProps>;
      override styleSheet = prescriptionRowStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const own = this.props.prescription.pharmacy;
        const pharmacy = selectors.getPharmacy(state, own?.id) ?? own;
        return {
          ...super.resolveState(args),
          pharmacy,
          isForVisitPharmacy: !pharmacy || isSamePharmacy(pharmacy, selectors.getCurrentVisitPharmacy(state)),
        };
      }

      override getRowRole(): Role {
        return this.props.onSelect ? 'button' : 'group';
      }

      /** A disabled row would disable the mark inside it too. */
      override ignoresPresses(): boolean {
        const { onSelect, onEdit, onDelete } = this.props;
        return !onSelect && !onEdit && !onDelete;
      }

      override onPress({ event }: PressRecord): unknown {
        return this.callProvidedCallback('onSelect', { event, prescription: this.props.prescription });
      }

      onDelete(): unknown {
        return this.callProvidedCallback('onDelete', { prescription: this.props.prescription });
      }

      onEdit(): unknown {
        return this.callProvidedCallback('onEdit', { prescription: this.props.prescription });
      }

      renderRightButtons(): ReactNode {
        const { disabled, onDelete, onEdit, prescription } = this.props;
        if (disabled) return null;
        if (!onDelete && !onEdit) return <Icon icon="chevron-right" style={this.style('openIcon')} />;
        const action = this.langTerm(onDelete ? 'delete' : 'edit');
        return (
          <IconButton
            icon={onDelete ? 'minus-button' : 'edit'}
            eventID={onDelete ? 'deletePrescription' : 'editPrescription'}
            aria-label={this.nameAction(action, getPrescriptionName(prescription))}
            size={this.styleProp('ICON_SIZE_SMALL')}
            iconStyle={onDelete && this.style('removeIcon')}
            onPress={onDelete ? this.onDelete : this.onEdit}
          />
        );
      }

      /** The end of a name is the strength, and that of directions as dear: both are shown whole. */
      private renderLine(text: string | null | undefined, style: 'name' | 'directions' | 'line' = 'line'): ReactNode {
        return (
          <AdvancedText numberOfLines={style === 'line' ? 1 : undefined} style={this.style(style)}>
            {text}
          </AdvancedText>
        );
      }

      private renderPharmacy(): ReactNode {
        const { pharmacy, isForVisitPharmacy } = this.getState();
        if (!pharmacy || (this.props.hidePharmacyInfo && isForVisitPharmacy)) return null;
        const region = [pharmacy.state, pharmacy.zip].filter(Boolean).join(' ');
        return (
          <>
            {this.renderLine(pharmacy.name && pharmacyNameFormatter(pharmacy.name))}
            {this.renderLine([pharmacy.line1, region].filter(Boolean).join(', '))}
          </>
        );
      }

      override render(): ReactNode {
        const { prescription, showLeftIcon, showDirections } = this.props;
        const { quantity, refills, is_dme, instructions } = prescription;
        return super.render(
          <>
            {showLeftIcon && (
              <Icon
                icon={is_dme ? 'wheelchair' : 'pill'}
                style={this.style('kindIcon')}
                containerStyle={this.style('kindIconContainer')}
              />
            )}
            <View style={this.style('details')}>
              {this.renderLine(getPrescriptionName(prescription), 'name')}
              {this.renderLine(this.langTerm('dispense_and_refills', { quantity, refills }))}
              {showDirections && instructions && this.renderLine(instructions, 'directions')}
              {this.renderPharmacy()}
            </View>
            {this.renderRightButtons()}
          </>,
        );
      }
    },
  GenericRow,
);
