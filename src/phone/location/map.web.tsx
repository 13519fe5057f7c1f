/*
 * Draws a pannable map in the browser and translates between two ways of naming what it shows.
 * Callers speak in regions, a centre with its deltas in degrees, while pigeon-maps wants a centre
 * and a zoom level. Regions are converted on the way in, at the start and for each `moveTo`; after
 * a move the visible bounds are turned back into deltas for `onRegionChange`.
 */
import { Overlay, Map as PigeonMap } from 'pigeon-maps';
import { useEffect, useImperativeHandle, useRef } from 'react';
import { Pressable, View } from 'react-native';
import type { Position } from './location';
import type { MapFacility, MapRegion, MapViewProps } from './map-types';

/**
 * Width in pixels of the whole world at level 0; each level doubles it. A map 512 wide that shows
 * 360 degrees gets log2(360 * 512 / (256 * 360)) = 1. The latitude delta plays no part.
 */
const TILE_SIZE = 256;
/** A phone's, until the map has been measured. */
const USUAL_WIDTH = 390;

const toPoint = ({ latitude, longitude }: Position): [number, number] => [latitude, longitude];

/** The level at which the whole world is 360 degrees divided by the delta as wide as the map. */
const toZoom = ({ longitudeDelta }: MapRegion, width: number) =>
  Math.log2((360 * width) / (TILE_SIZE * longitudeDelta));

/** With {z}, {x} and {y} in it. */
const tilesURL: string = process.env.EXPO_PUBLIC_MAP_TILES_URL || '';

function tileAddress(x: number, y: number, zoom: number): string {
  return tilesURL.replace('{x}', String(x)).replace('{y}', String(y)).replace('{z}', String(zoom));
}

/** Without tiles the markers stand on the plain ground. */
const TILES = tilesURL
  ? { provider: tileAddress }
  : { provider: () => '', tileComponent: () => <span />, attribution: false as const };

/**
 * `initialRegion` only sets the defaults, so a later change of it moves nothing: `moveTo` does
 * that.
 */
function BrowserMap({ ref, initialRegion, markers, style, onReady, onRegionChange }: MapViewProps) {
  const map = useRef<PigeonMap>(null);
  useImperativeHandle(ref, () => ({
    moveTo(region, duration) {
      const width = map.current?.state.width ?? USUAL_WIDTH;
      map.current?.setCenterZoomTarget(toPoint(region), toZoom(region, width), false, null, duration);
    },
  }));
  // Runs once, after the handle is attached, so `onReady` may already call `moveTo`.
  useEffect(() => onReady?.(), []);

  return (
    <View style={style}>
      <PigeonMap
        ref={map}
        {...TILES}
        attributionPrefix={false}
        defaultCenter={toPoint(initialRegion)}
        defaultZoom={toZoom(initialRegion, USUAL_WIDTH)}
        onBoundsChanged={({ center: [latitude, longitude], bounds: { ne, sw } }) =>
          onRegionChange?.({
            latitude,
            longitude,
            latitudeDelta: ne[0] - sw[0],
            longitudeDelta: ne[1] - sw[1],
          })
        }
      >
        {markers.map(({ position, label, content, zIndex, onPress }, index) => (
          <Overlay key={index} anchor={toPoint(position)} style={{ zIndex }}>
            <Pressable
              role="button"
              aria-label={label}
              style={{ transform: [{ translateX: '-50%' }, { translateY: '-50%' }] }}
              onPress={onPress}
            >
              {content}
            </Pressable>
          </Overlay>
        ))}
      </PigeonMap>
    </View>
  );
}

export const map: MapFacility = { View: BrowserMap };
