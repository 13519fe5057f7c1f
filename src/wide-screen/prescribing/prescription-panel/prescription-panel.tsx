import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { PharmacySearchPanel } from '#/features/pharmacy/pharmacy-search-panel/pharmacy-search-panel';
import { PrescriptionActions } from '#/features/prescribing/prescription-actions';
import type { ButtonDefinitions } from '#/ui/toolkit/buttons/buttons-helper';
import { DetailsInfoSection } from '#/ui/toolkit/layout/details-info-section/details-info-section';
import { PanelBase } from '#/ui/toolkit/layout/panel-base/panel-base';
import { PharmacyRow } from '#/ui/visits/pharmacy-row/pharmacy-row';
import { MedicationPanel } from '../medication-panel/medication-panel';
import { prescriptionPanelStyles } from './prescription-panel-styles';

/** The pharmacy that the session visit's prescriptions go to, and below it the prescriptions. */
export const PrescriptionPanel = componentFactory(
  'PrescriptionPanel',
  ({ Parent }) =>
    class PrescriptionPanel extends Parent {
      override styleSheet = prescriptionPanelStyles;

      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          ...this.getState({ editPharmacyMode: false, prescribeMode: false }),
          patientPharmacy: args.selectors.getCurrentVisitPharmacy(args.state),
        };
      }

      override componentMounting(): void {
        super.componentMounting();
        this.runHandler(this.loadPrescriptions);
      }

      toggleEditPharmacyMode(): void {
        this.setState(({ editPharmacyMode }) => ({ editPharmacyMode: !editPharmacyMode }));
      }

      togglePrescribeMode(): void {
        this.setState(({ prescribeMode }) => ({ prescribeMode: !prescribeMode }));
      }

      /** A choice is saved once it is confirmed, so there is nothing to update. */
      getPharmacySearchPanelButtons(buttons: ButtonDefinitions): ButtonDefinitions {
        return buttons.slice(0, 1);
      }

      override render(): ReactNode {
        const { editPharmacyMode, prescribeMode, patientPharmacy } = this.getState();
        if (editPharmacyMode) {
          return super.render(
            <PharmacySearchPanel
              style={this.style('nestedPanel')}
              buttons={this.getPharmacySearchPanelButtons}
              onCancel={this.toggleEditPharmacyMode}
              onPharmacySaved={this.toggleEditPharmacyMode}
            />,
          );
        }
        return super.render(
          <>
            {!prescribeMode && (
              <DetailsInfoSection
                caption={this.langTerm('preferred_pharmacy')}
                testID="pharmacyEdit"
                onEdit={this.toggleEditPharmacyMode}
              >
                <PharmacyRow pharmacy={patientPharmacy} style={this.style('pharmacy')} />
              </DetailsInfoSection>
            )}
            <MedicationPanel style={this.style('nestedPanel')} onToggleEditMode={this.togglePrescribeMode} />
          </>,
        );
      }
    },
  { parent: PanelBase, mixins: [PrescriptionActions] },
);
