import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { PharmacyRecord } from '#/core/records/pharmacy';
import type { StyleValue } from '#/framework/theme/style';
import { DataSource } from '#/ui/toolkit/lists/data-source/data-source';
import type { DataSourceListArgs, DataSourceRowArgs } from '#/ui/toolkit/lists/data-source/data-source-types';
import type { ListSection } from '#/ui/toolkit/lists/list/list-props';
import { PharmacyRow } from '#/ui/visits/pharmacy-row/pharmacy-row';
import { isSamePharmacy } from '../pharmacies';
import { pharmacySearchListStyles } from './pharmacy-search-list-styles';

export interface PharmacySearchListProps extends ComponentProps {
  /** What a search has found; nothing before the first. */
  pharmacies?: readonly PharmacyRecord[];
  selectedPharmacy?: PharmacyRecord | null;
  /** The practice's recommendation. */
  defaultPharmacy?: PharmacyRecord | null;
  /** Puts the recommendation into a section of its own. */
  grouped?: boolean;
  /** Why the search has failed. */
  failure?: string | null;
  onRetry?: () => unknown;
  onSelect?: (choice: { event?: unknown; pharmacy: PharmacyRecord }) => unknown;
  pharmacyRowStyle?: StyleValue;
}

/** The pharmacies that were found, to choose one. */
export const PharmacySearchList = componentFactory(
  'PharmacySearchList',
  ({ Parent }) =>
    class PharmacySearchList extends Parent {
      declare readonly props: PharmacySearchListProps;
      override styleSheet = pharmacySearchListStyles;

      override getDataSourceItems(): readonly PharmacyRecord[] | undefined {
        return this.props.pharmacies;
      }

      override getDataSourceFailure(): string | null | undefined {
        return this.props.failure;
      }

      override async onDataSourceRetry(): Promise<unknown> {
        return this.callProvidedCallback('onRetry');
      }

      override _renderDataSourceList(args: DataSourceListArgs<PharmacyRecord>): ReactNode {
        return super._renderDataSourceList({ ...args, grouped: this.props.grouped });
      }

      /** `List` keeps the sections for as long as the items are the same, so a new recommendation clears them. */
      onPropUpdated_defaultPharmacy(): void {
        this.invalidateDataSource();
      }

      override dataSourceGroupItems(pharmacies: readonly PharmacyRecord[]): ListSection<PharmacyRecord>[] {
        const { defaultPharmacy } = this.props;
        if (!defaultPharmacy) return [{ title: this.langTerm('results'), data: pharmacies }];
        const others = pharmacies.filter((pharmacy) => !isSamePharmacy(pharmacy, defaultPharmacy));
        return [
          { title: this.langTerm('recommended_pharmacy'), data: [defaultPharmacy] },
          { title: this.langTerm('results'), data: others },
        ];
      }

      override renderDataSourceEmptyList(): ReactNode {
        if (!this.props.pharmacies) return null;
        return super.renderDataSourceEmptyList({ verbiage: { term: 'no_pharmacies_found_in_this_location' } });
      }

      override renderDataSourceRow({ item, index, key }: DataSourceRowArgs<PharmacyRecord>): ReactNode {
        const { selectedPharmacy, pharmacyRowStyle, onSelect } = this.props;
        const isSelected = isSamePharmacy(item, selectedPharmacy);
        return (
          <PharmacyRow
            key={key}
            testID={`pharmacyRow${index}`}
            pharmacy={item}
            selectable
            selected={isSelected}
            style={pharmacyRowStyle}
            iconContainerStyle={this.style('marker', isSelected && 'markerActive')}
            iconStyle={this.style('markerIcon', isSelected && 'markerIconActive')}
            onSelect={onSelect}
          />
        );
      }

      override render(): ReactNode {
        return (
          <View style={this.style('container', this.props.style)} testID={this.props.testID}>
            {this.renderDataSource()}
          </View>
        );
      }
    },
  { mixins: [DataSource<PharmacyRecord>] },
);
