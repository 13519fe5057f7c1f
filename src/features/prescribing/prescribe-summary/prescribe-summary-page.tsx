import type { ReactNode } from 'react';
import { Events } from '#/component/events';
import type { ResolveArgs } from '#/component/store-binding';
import type { PrescriptionRecord } from '#/core/records/prescription';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { isFilled } from '#/core/utils/records';
import { isClosed } from '#/features/pharmacy/pharmacies';
import { NoPharmacyView } from '#/features/prescribing/no-pharmacy-view/no-pharmacy-view';
import { AccountBasePage } from '#/ui/frame/base-pages/account-base-page';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { PatientRow } from '#/ui/people/patient-row/patient-row';
import { ProviderRow } from '#/ui/people/provider-row/provider-row';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { DetailsInfoSection } from '#/ui/toolkit/layout/details-info-section/details-info-section';
import { PharmacyRow } from '#/ui/visits/pharmacy-row/pharmacy-row';
import { PrescriptionFragment } from '../prescription-fragment/prescription-fragment';
import { PrescriptionSelectModal } from '../prescription-select-modal/prescription-select-modal';
import { PrescriptionSubmission } from '../prescription-submission';

const prescribeSummaryPageStyles = ombrixStyleFactory((theme) => ({
  spinner: { alignItems: 'center', padding: theme.DEFAULT_PADDING },
  addButton: { alignSelf: 'center', marginVertical: theme.DEFAULT_PADDING },
}));

const entry = {
  // Prescriptions may outgrow the screen, so the page scrolls in every flow.
  parentPage: AccountBasePage,
  title: { term: 'eprescribe' },
  hasSideMenu: false,
  openTo: 'staff',
  about: 'visit',
} as const satisfies PageEntry;

/** What a visit's provider prescribes, and the pharmacy that it goes to. */
export const PrescribeSummaryPage = pageFactory(
  'PrescribeSummaryPage',
  {
    styles: prescribeSummaryPageStyles,
    mixins: [PrescriptionSubmission, Events],
    navigation: {
      visit: { ...entry, area: 'visit' },
      providerHome: { ...entry, area: 'waitingRoom' },
      visitHistory: { ...entry, area: 'visitHistory' },
    },
  },
  ({ Parent }) =>
    class PrescribeSummaryPage extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          patient: selectors.getCurrentVisitPatient(state),
          provider: selectors.getCurrentVisitProvider(state),
          pharmacy: selectors.getCurrentVisitPharmacy(state),
        };
      }

      override componentMounting(): void {
        super.componentMounting();
        this.runHandler(this.showVisit);
        const { dispatch, actions } = this.getStore();
        void dispatch(actions.resetSessionVisitPrescriptionSelectedPrescriptionID());
      }

      override componentMounted(): void {
        super.componentMounted();
        this.on('cameToFront', this.loadPrescriptions, this.getApp());
      }

      private async showVisit(): Promise<void> {
        const { savedPrescriptions, submittedPrescriptions, loadFailure } = this.getState();
        const isLoaded = !loadFailure && savedPrescriptions.length + submittedPrescriptions.length > 0;
        if (!isLoaded) await this.loadPrescriptions();
        if (isClosed(this.getState('pharmacy')))
          this.showComplaint(this.langTerm('selected_pharmacy_no_longer_active'));
      }

      async onEditPharmacy(): Promise<void> {
        await this.navigateTo({ flow: 'prescribe' });
      }

      async onAddMedication(): Promise<void> {
        await this.navigateTo({ flow: 'addMedication', page: 'EditPrescriptionPage' });
      }

      async onAddSupply(): Promise<void> {
        await this.navigateTo({ flow: 'addSupply', page: 'EditPrescriptionPage' });
      }

      async onEditPrescription({ prescription }: { prescription: PrescriptionRecord }): Promise<void> {
        const { dispatch, actions } = this.getStore();
        await dispatch(actions.updateSessionVisitPrescriptionSelectedPrescriptionID(prescription.id));
        const flow = prescription.is_dme ? 'editSupply' : 'editMedication';
        await this.navigateTo({ flow, page: 'EditPrescriptionPage' });
      }

      showMedicationSelectModal(): void {
        // None goes out without a pharmacy, and the form has no place to choose one.
        if (!isFilled(this.getState('pharmacy'))) {
          this.showComplaint(this.langTerm('please_select_a_pharmacy'));
          return;
        }
        this.pushModal(
          <PrescriptionSelectModal onSelectMedication={this.onAddMedication} onSelectSupply={this.onAddSupply} />,
        );
      }

      async onSubmitAll(): Promise<void> {
        await (this.canSubmit() ? this.confirmSubmission() : this.navigateBack());
      }

      private canSubmit(): boolean {
        const { savedPrescriptions, loadFailure } = this.getState();
        return savedPrescriptions.length > 0 && !loadFailure;
      }

      override render(): ReactNode {
        const { patient, provider, pharmacy, loadFailure, isWriting } = this.getState();
        const isWaiting = isWriting || this.isWaiting('data', 'transition');
        return super.render(
          <ContainerView layoutContext="main">
            <DetailsInfoSection caption={this.langTerm('patient', '{^term}')} contentStyle={this.style('zeroPadding')}>
              {patient && <PatientRow patient={patient} />}
            </DetailsInfoSection>
            <DetailsInfoSection caption={this.langTerm('physician')} contentStyle={this.style('zeroPadding')}>
              {provider && <ProviderRow provider={provider} />}
            </DetailsInfoSection>
            <DetailsInfoSection
              caption={this.langTerm('pharmacy')}
              eventID="editPharmacy"
              testID="editPharmacy"
              onEdit={this.onEditPharmacy}
            >
              {isFilled(pharmacy) ? (
                <PharmacyRow pharmacy={pharmacy} testID="visitPharmacy" style={this.style('zeroPadding')} />
              ) : (
                <NoPharmacyView message={this.langTerm('no_pharmacy_set')} />
              )}
            </DetailsInfoSection>
            {isWaiting ? (
              <LoadingSpinner containerStyle={this.style('spinner')} />
            ) : (
              <PrescriptionFragment onEditPrescription={this.onEditPrescription} />
            )}
            <IconButton
              icon="plus"
              caption={this.langTerm('add_prescription')}
              eventID="addPrescription"
              testID="addPrescription"
              border={1}
              radius={this.styleProp('DEFAULT_ICON_BUTTON_RADIUS')}
              containerStyle={this.style('addButton')}
              // What was written last may be missing from the lists, and would be written twice.
              disabled={isWaiting || Boolean(loadFailure)}
              onPress={this.showMedicationSelectModal}
            />
            <NavigationButtons>
              <Button
                caption={this.langTerm(this.canSubmit() ? 'submit_prescriptions' : 'continue')}
                eventID="submitAllPrescription"
                testID="submitAllPrescription"
                disabled={isWaiting}
                onPress={this.onSubmitAll}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
);
