import type { ComponentType, ReactElement, Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import type { Position } from './location';

/** The deltas are what the map shows from edge to edge, in degrees. */
export interface MapRegion extends Position {
  latitudeDelta: number;
  longitudeDelta: number;
}

export interface MapMarker {
  position: Position;
  /** What screen readers call it. */
  label: string;
  content: ReactElement;
  /** The higher lies above the lower. */
  zIndex: number;
  /** The press doesn't reach the map. */
  onPress: () => void;
}

export interface MapHandle {
  /** The time is in milliseconds. */
  moveTo(region: MapRegion, duration: number): void;
}

export interface MapViewProps {
  ref?: Ref<MapHandle>;
  initialRegion: MapRegion;
  markers: readonly MapMarker[];
  /** Of the map's own loading indicator, where it has one. */
  indicatorColor?: string;
  style?: StyleProp<ViewStyle>;
  onReady?: () => void;
  /** Whenever the map has come to rest. */
  onRegionChange?: (region: MapRegion) => void;
}

export interface MapFacility {
  View: ComponentType<MapViewProps>;
}
