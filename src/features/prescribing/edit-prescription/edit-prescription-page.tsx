import type { ReactNode } from 'react';
import type { ResolveArgs } from '#/component/store-binding';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { PatientRow } from '#/ui/people/patient-row/patient-row';
import { PrescriptionForm } from '../prescription-form/prescription-form';

const entry = {
  pageType: 'prescribe',
  area: 'visitHistory',
  firstInFlow: true,
  hasSideMenu: false,
  openTo: 'staff',
  about: 'visit',
} as const satisfies PageEntry;

const medicationEntry = { ...entry, icon: 'pill-circle' } as const satisfies PageEntry;
const supplyEntry = { ...entry, icon: 'wheelchair-circle' } as const satisfies PageEntry;

/** One medication or supply: the selected one, or a new one while none is selected. */
export const EditPrescriptionPage = pageFactory(
  'EditPrescriptionPage',
  {
    navigation: {
      addMedication: { ...medicationEntry, title: { term: 'add_medication' } },
      editMedication: { ...medicationEntry, title: { term: 'edit_medication' } },
      addSupply: { ...supplyEntry, title: { term: 'add_supply' } },
      editSupply: { ...supplyEntry, title: { term: 'edit_supply' } },
    },
  },
  ({ Parent }) =>
    class EditPrescriptionPage extends Parent {
      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          visitID: args.selectors.getCurrentVisitID(args.state),
          patient: args.selectors.getCurrentVisitPatient(args.state),
          selectedPrescription: args.selectors.getSelectedPrescription(args.state),
        };
      }

      async goBack(): Promise<void> {
        await this.navigateBack();
      }

      override render(): ReactNode {
        const { visitID, patient, selectedPrescription } = this.getState();
        return super.render(
          <>
            {patient && <PatientRow patient={patient} />}
            <PrescriptionForm
              key={visitID}
              medicationMode={this.isCurrentFlow(/medication/i)}
              viewOnly={selectedPrescription?.status === 'submitted'}
              onPrescriptionCreated={this.goBack}
              onPrescriptionUpdated={this.goBack}
              onPrescriptionDeleted={this.goBack}
              onCancel={this.goBack}
            />
          </>,
        );
      }
    },
);
