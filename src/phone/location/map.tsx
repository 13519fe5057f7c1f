/*
 * Draws the phone's map with its markers, or a blank view where the map can't be used. The choice
 * is made once, as the module loads. Both views report `onReady`, so a caller waiting for it goes
 * on either way.
 */
import { useEffect, useImperativeHandle, useRef } from 'react';
import { Platform, View } from 'react-native';
import MapView, { Marker } from 'react-native-maps';
import type { MapFacility, MapViewProps } from './map-types';

/** Without its key, Android's map service would end the whole app. */
const isAvailable = Platform.OS !== 'android' || Boolean(process.env.EXPO_PUBLIC_ANDROID_MAPS_KEY);

/**
 * It leaves `ref` alone, so a caller's handle stays unset and must be checked before use.
 */
function EmptyMap({ style, onReady }: MapViewProps) {
  useEffect(() => onReady?.(), []);
  return <View style={style} />;
}

/**
 * Markers of `zIndex` 1 and 5 get the keys `0-1` and `1-5`; swapped, they get `0-5` and `1-1`, so
 * both are built anew.
 */
function PhoneMap(props: MapViewProps) {
  const { ref, initialRegion, markers, indicatorColor, style, onReady, onRegionChange } = props;
  const map = useRef<MapView>(null);
  useImperativeHandle(ref, () => ({
    moveTo: (region, duration) => map.current?.animateToRegion(region, duration),
  }));

  return (
    <MapView
      ref={map}
      style={style}
      initialRegion={initialRegion}
      loadingEnabled
      loadingIndicatorColor={indicatorColor}
      moveOnMarkerPress={false}
      toolbarEnabled={false}
      onMapReady={onReady}
      onRegionChangeComplete={onRegionChange}
    >
      {markers.map(({ position, label, content, zIndex, onPress }, index) => (
        <Marker
          // A marker keeps a picture of its content, so a changed place in the order needs a new one.
          key={`${index}-${zIndex}`}
          coordinate={position}
          accessibilityLabel={label}
          zIndex={zIndex}
          stopPropagation
          onPress={onPress}
        >
          {content}
        </Marker>
      ))}
    </MapView>
  );
}

export const map: MapFacility = { View: isAvailable ? PhoneMap : EmptyMap };
