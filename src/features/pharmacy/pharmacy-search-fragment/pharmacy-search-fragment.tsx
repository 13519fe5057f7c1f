import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { isProviderUser } from '#/core/domain/roles';
import { Latest } from '#/core/latest';
import type { ID } from '#/core/records/id';
import type { PharmacyRecord } from '#/core/records/pharmacy';
import { joinZipPlusFour } from '#/core/validation/formatters';
import type { StyleValue } from '#/framework/theme/style';
import { AddressField } from '#/ui/fields/address/address-field';
import type { AddressValue } from '#/ui/fields/address/address-parts';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { PharmacyRow } from '#/ui/visits/pharmacy-row/pharmacy-row';
import { isClosed, withPharmacy } from '../pharmacies';
import { PharmacyActions } from '../pharmacy-actions';
import { PharmacySearchList } from '../pharmacy-search-list/pharmacy-search-list';
import { pharmacySearchFragmentStyles } from './pharmacy-search-fragment-styles';

export interface PharmacyChoice {
  pharmacy: PharmacyRecord;
}

export interface PharmacySearchOptions extends ComponentProps {
  /** False marks a pressed pharmacy without asking. */
  confirmSelection: boolean;
  /** False lists the patient's pharmacy too, first unless it was found. */
  verticalLayout: boolean;
  listStyle?: StyleValue;
  pharmacyRowStyle?: StyleValue;
  /** Asked before a choice is saved: false only marks it. */
  onPharmacySelect?: (choice: PharmacyChoice) => unknown;
  /** The choice is stored. */
  onPharmacySaved?: (choice: PharmacyChoice) => unknown;
}

interface PharmacySearchFragmentProps extends PharmacySearchOptions {
  onPharmacySelectDeny?: (choice: PharmacyChoice) => unknown;
}

interface SearchState {
  zip: string | undefined;
  pharmacies: readonly PharmacyRecord[] | undefined;
  searchFailure: string | null;
  selectedPharmacy: PharmacyRecord | undefined;
}

/** Pharmacies are found by the five digits that a ZIP+4 begins with. */
const toSearchedZip = (zip: string | null | undefined) => joinZipPlusFour(zip ?? '').split('-')[0] || undefined;

const toAddress = (zip: string | undefined): AddressValue => ({ line1: zip ?? '', zip });

/** Searches pharmacies around a ZIP code, beginning with the patient's, and saves the one that is chosen. */
export const PharmacySearchFragment = componentFactory(
  'PharmacySearchFragment',
  ({ Parent }) =>
    class PharmacySearchFragment extends Parent {
      declare readonly props: PharmacySearchFragmentProps;
      static defaultProps = {
        confirmSelection: true,
        verticalLayout: true,
      } satisfies Partial<PharmacySearchFragmentProps>;
      override styleSheet = pharmacySearchFragmentStyles;
      private readonly searches = new Latest();

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const resolved = super.resolveState(args);
        const defaultPharmacyID = selectors.getPracticePreferenceValue<ID | null>(state, 'default_pharmacy', null);
        const defaultPharmacy = selectors.getPharmacy(state, defaultPharmacyID);
        return {
          ...resolved,
          ...this.getState<SearchState>({
            zip: toSearchedZip(selectors.getUserAddress(state, resolved.patient)?.zip),
            pharmacies: undefined,
            searchFailure: null,
            selectedPharmacy: undefined,
          }),
          defaultPharmacyID,
          defaultPharmacy: isClosed(defaultPharmacy) ? undefined : defaultPharmacy,
        };
      }

      override componentMounting(): void {
        super.componentMounting();
        void this.loadList();
        if (isClosed(this.getState('patientPharmacy'))) {
          this.showComplaint(this.langTerm('selected_pharmacy_no_longer_active'));
        }
      }

      /** Also for another try, which has to reach whatever failed. */
      private loadList(): Promise<unknown> {
        const id = this.getState('defaultPharmacyID');
        if (id) this.runHandler(() => this.runNamedAction('getDefaultPharmacy', id));
        return this.search();
      }

      /** Of searches that overlap, the latest counts. Answers whether it has found any. */
      async search(): Promise<boolean | undefined> {
        const zip = this.getState('zip');
        if (!zip) return undefined;
        const isLatest = this.searches.begin();
        try {
          const pharmacies = await this.waitOn('data', () => this.searchPharmaciesZipAction(zip));
          if (!isLatest()) return undefined;
          this.setState({ pharmacies, searchFailure: null });
          return pharmacies.length > 0;
        } catch (error) {
          if (isLatest()) this.setState({ searchFailure: this.getErrorMessage(error) });
          return undefined;
        }
      }

      /** The field also tells of every keystroke. */
      async updatePatientAddress(address: AddressValue | null): Promise<void> {
        if (!address?.verified || !address.zip) return;
        this.setState({ zip: toSearchedZip(address.zip) });
        if ((await this.search()) === false) this.showComplaint(this.langTerm('no_pharmacies_found_in_this_location'));
      }

      onPharmacySelect({ pharmacy }: PharmacyChoice): unknown {
        if (!this.props.confirmSelection) return this.confirmPharmacy(pharmacy);

        this.triggerAnalyticsEvent({ action: 'selected', actionTarget: 'pharmacy', targetType: 'pharmacy' });
        const message = isProviderUser(this.getState('currentUser'))
          ? 'provider_change_pharmacy_are_you_sure_message'
          : 'patient_change_pharmacy_are_you_sure_message';
        return this.showConfirmModal({
          title: this.langTerm('change_pharmacy'),
          children: ({ ref }) => (
            <>
              {ref.renderMessage(this.langTerm(message))}
              <PharmacyRow
                hideIcon
                pharmacy={pharmacy}
                style={this.style('pharmacyRowModal')}
                captionStyle={this.style('pharmacyCaption')}
              />
            </>
          ),
          onConfirm: () => this.runHandler(() => this.confirmPharmacy(pharmacy)),
          onDeny: () => void this.callProvidedCallback('onPharmacySelectDeny', { pharmacy }),
        });
      }

      async confirmPharmacy(pharmacy: PharmacyRecord): Promise<void> {
        const isWanted = this.callProvidedCallback('onPharmacySelect', { pharmacy }) !== false;
        if (isWanted) await this.saveSelectedPharmacy(pharmacy);
        this.setState({ selectedPharmacy: pharmacy });
        if (isWanted) await this.callProvidedCallback('onPharmacySaved', { pharmacy });
      }

      private renderList(): ReactNode {
        const { pharmacies, searchFailure, defaultPharmacy, selectedPharmacy, patientPharmacy } = this.getState();
        const { verticalLayout, listStyle, pharmacyRowStyle } = this.props;
        const highlighted = verticalLayout ? selectedPharmacy : (selectedPharmacy ?? patientPharmacy);
        return (
          <PharmacySearchList
            pharmacies={verticalLayout ? pharmacies : this.memoize(withPharmacy, highlighted, pharmacies)}
            selectedPharmacy={highlighted}
            defaultPharmacy={defaultPharmacy}
            grouped={Boolean(defaultPharmacy)}
            failure={searchFailure}
            style={listStyle}
            pharmacyRowStyle={pharmacyRowStyle}
            onRetry={this.loadList}
            onSelect={this.onPharmacySelect}
          />
        );
      }

      override render(): ReactNode {
        const { zip } = this.getState();
        return (
          <View style={this.style('container', this.props.style)}>
            <AddressField
              field="pharmacyZip"
              caption={this.langTerm('zip_code')}
              extraFields={false}
              canClear={false}
              value={this.memoize(toAddress, zip)}
              onChange={this.updatePatientAddress}
            />
            <View style={this.style('results')}>
              {this.renderList()}
              {this.isWaiting('data', 'transition') && (
                <View style={this.style('cover')}>
                  <LoadingSpinner size="large" />
                </View>
              )}
            </View>
          </View>
        );
      }
    },
  { mixins: [PharmacyActions] },
);
