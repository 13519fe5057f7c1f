import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { PrescriptionRecord } from '#/core/records/prescription';
import type { StyleValue } from '#/framework/theme/style';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { DetailsInfoSection } from '#/ui/toolkit/layout/details-info-section/details-info-section';
import { List } from '#/ui/toolkit/lists/list/list';
import { LoadFailure } from '#/ui/toolkit/lists/load-failure/load-failure';
import { MessageRow } from '#/ui/toolkit/lists/message-row/message-row';
import { PrescriptionActions } from '../prescription-actions';
import { PrescriptionRow } from '../prescription-row/prescription-row';
import { prescriptionFragmentStyles } from './prescription-fragment-styles';

export interface PrescriptionLists {
  savedPrescription: readonly PrescriptionRecord[];
  submittedPrescription: readonly PrescriptionRecord[];
}

export interface PrescriptionFragmentProps extends ComponentProps {
  /** Those of another visit than the session's. */
  lists?: PrescriptionLists;
  excludeMedications?: boolean;
  exceludeSupplies?: boolean;
  /** Captions the two lists. */
  showTitle: boolean;
  viewOnly?: boolean;
  /** Shows the message for empty lists without its icon. */
  simpleView?: boolean;
  emptyMessage?: string;
  emptyMessageStyle?: StyleValue;
  emptyMessageContainerStyle?: StyleValue;
  onEditPrescription?: (selection: { prescription: PrescriptionRecord }) => unknown;
}

/** A visit's prescriptions: those that wait to be sent, and those that have been. */
export const PrescriptionFragment = componentFactory(
  'PrescriptionFragment',
  ({ Parent }) =>
    class PrescriptionFragment extends Parent {
      declare readonly props: PrescriptionFragmentProps;
      static defaultProps = { showTitle: true } satisfies Partial<PrescriptionFragmentProps>;
      override styleSheet = prescriptionFragmentStyles;

      onSelect({ prescription }: { prescription: PrescriptionRecord }): unknown {
        return this.callProvidedCallback('onEditPrescription', { prescription });
      }

      private pickShown(prescriptions: readonly PrescriptionRecord[]): readonly PrescriptionRecord[] {
        const { excludeMedications, exceludeSupplies } = this.props;
        return prescriptions.filter(({ is_dme }) => !(is_dme ? exceludeSupplies : excludeMedications));
      }

      renderRow({ item }: { item: PrescriptionRecord }): ReactNode {
        const { viewOnly } = this.props;
        const isSaved = item.status === 'saved';
        return (
          <PrescriptionRow
            prescription={item}
            hidePharmacyInfo
            disabled={viewOnly}
            onEdit={isSaved ? this.onSelect : undefined}
            onSelect={isSaved || viewOnly ? undefined : this.onSelect}
          />
        );
      }

      renderSeparator(): ReactNode {
        return <View style={this.style('separator')} />;
      }

      private renderList(caption: string, prescriptions: readonly PrescriptionRecord[]): ReactNode {
        if (prescriptions.length === 0) return null;
        return (
          <DetailsInfoSection caption={this.props.showTitle ? caption : null}>
            <List simpleView data={prescriptions} renderItem={this.renderRow} renderSeparator={this.renderSeparator} />
          </DetailsInfoSection>
        );
      }

      private renderEmptyMessage(): ReactNode {
        const { excludeMedications, simpleView, emptyMessage, emptyMessageStyle, emptyMessageContainerStyle } =
          this.props;
        const icon = excludeMedications ? 'rx-suppliers' : 'rx-drug-bottles';
        return (
          <MessageRow
            message={emptyMessage ?? this.langTerm('no_prescriptions_submitted')}
            icon={simpleView ? undefined : icon}
            textStyle={emptyMessageStyle}
            style={emptyMessageContainerStyle}
          />
        );
      }

      override render(): ReactNode {
        const { savedPrescriptions, submittedPrescriptions, loadFailure, isWriting } = this.getState();
        const { lists } = this.props;
        if ((isWriting && !lists) || this.isWaiting('data')) return <LoadingSpinner size="small" />;
        if (loadFailure && !lists) return <LoadFailure message={loadFailure} onRetry={this.loadPrescriptions} />;

        const saved = this.pickShown(lists?.savedPrescription ?? savedPrescriptions);
        const submitted = this.pickShown(lists?.submittedPrescription ?? submittedPrescriptions);
        if (saved.length === 0 && submitted.length === 0) return this.renderEmptyMessage();
        return (
          <>
            {this.renderList(this.langTerm('ready_for_submission'), saved)}
            {this.renderList(this.langTerm('submitted'), submitted)}
          </>
        );
      }
    },
  { mixins: [PrescriptionActions] },
);
