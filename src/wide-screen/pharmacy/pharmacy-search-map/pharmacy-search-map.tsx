import haversineDistance from 'haversine-distance';
import { createRef, type ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import type { PharmacyRecord } from '#/core/records/pharmacy';
import { getPosition, isSamePharmacy } from '#/features/pharmacy/pharmacies';
import { PharmacyActions } from '#/features/pharmacy/pharmacy-actions';
import type { Position } from '#/phone/location/location';
import { map } from '#/phone/location/map';
import type { MapHandle, MapMarker, MapRegion } from '#/phone/location/map-types';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { pharmacyNameFormatter } from '#/ui/visits/pharmacy-row/pharmacy-name';
import { pharmacySearchMapStyles } from './pharmacy-search-map-styles';

export interface PharmacySearchMapProps extends BaseProps {
  pharmacies: readonly PharmacyRecord[];
  /** Where the pharmacies were searched. */
  searchedLocation?: Position | null;
  /** The map moves there, now and whenever it changes. */
  moveMapLocation?: Position | null;
  selectedPharmacy?: PharmacyRecord | null;
  /** The host is searching. */
  onAwaitingData: boolean;
  onSelect?: (choice: { pharmacy: PharmacyRecord }) => unknown;
  /** The person has moved the map so far that the host should search there. */
  onRegionChanged?: (position: Position) => unknown;
}

/** The whole country. */
const INITIAL_REGION: MapRegion = { latitude: 40, longitude: -100, latitudeDelta: 45, longitudeDelta: 45 };
const CLOSE_UP = { latitudeDelta: 0.15, longitudeDelta: 0.15 };
const MOVE_MS = 1000;
const SETTLING_MS = 100;
const METERS_PER_MILE = 1609.344;
/** A little less than the miles that a search covers. */
const SEARCH_AGAIN_MILES = 2.7;

const isInitial = ({ latitude, longitude }: Position) =>
  latitude === INITIAL_REGION.latitude && longitude === INITIAL_REGION.longitude;

/** Pharmacies on a map, for a host that searches around a position. */
export const PharmacySearchMap = componentFactory(
  'PharmacySearchMap',
  ({ Parent }) =>
    class PharmacySearchMap extends Parent {
      declare readonly props: PharmacySearchMapProps;
      static defaultProps = { pharmacies: [], onAwaitingData: false } satisfies Partial<PharmacySearchMapProps>;
      override styleSheet = pharmacySearchMapStyles;
      private readonly map = createRef<MapHandle>();

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState({ isMapReady: false }) };
      }

      onPropUpdated_moveMapLocation(position: Position | null | undefined): void {
        this.animateMap(position);
      }

      animateMap(position: Position | null | undefined): void {
        if (position && this.getState('isMapReady')) this.map.current?.moveTo({ ...position, ...CLOSE_UP }, MOVE_MS);
      }

      onMapReady(): void {
        if (this.getState('isMapReady')) return;
        this.delay(
          () => {
            this.setState({ isMapReady: true });
            this.animateMap(this.props.moveMapLocation);
          },
          SETTLING_MS,
          'mapReady',
        );
      }

      onRegionChangeComplete(region: MapRegion): void {
        const center = getPosition(region);
        const { searchedLocation } = this.props;
        if (!center || !searchedLocation || isInitial(center)) return;
        if (haversineDistance(searchedLocation, center) / METERS_PER_MILE < SEARCH_AGAIN_MILES) return;
        this.callProvidedCallback('onRegionChanged', center);
      }

      private getMarkers(): MapMarker[] {
        const { pharmacies, selectedPharmacy } = this.props;
        const highlighted = selectedPharmacy ?? this.getState('patientPharmacy');
        return pharmacies.flatMap((pharmacy) => {
          const position = getPosition(pharmacy);
          if (!position) return [];
          const isActive = isSamePharmacy(pharmacy, highlighted);
          return {
            position,
            label: pharmacy.name ? pharmacyNameFormatter(pharmacy.name) : this.langTerm('no_pharmacy_set'),
            zIndex: isActive ? 2 : 1,
            content: (
              <View style={this.style('marker', isActive && 'markerActive')}>
                <Icon icon="shop" style={this.style('markerIcon', isActive && 'markerIconActive')} />
              </View>
            ),
            onPress: () => this.runHandler(() => this.callProvidedCallback('onSelect', { pharmacy })),
          };
        });
      }

      override render(): ReactNode {
        const { style, testID, onAwaitingData } = this.props;
        const isReady = this.getState('isMapReady');
        return (
          <View style={this.style('container', style)} testID={testID}>
            <map.View
              ref={this.map}
              style={this.style('map')}
              initialRegion={INITIAL_REGION}
              markers={isReady ? this.getMarkers() : []}
              indicatorColor={this.styleProp('MAIN_COLOR')}
              onReady={this.onMapReady}
              onRegionChange={this.onRegionChangeComplete}
            />
            {(onAwaitingData || !isReady) && (
              <View style={this.style('spinner')}>
                <LoadingSpinner size="large" />
              </View>
            )}
          </View>
        );
      }
    },
  { mixins: [PharmacyActions] },
);
