import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const audioMeterStyles = ombrixStyleFactory((theme) => ({
  meter: { backgroundColor: theme.GREY04_COLOR, pointerEvents: 'none' },
  meterPlacement: { position: 'absolute', top: 0, right: 0, bottom: 0, width: 5 },
  level: { backgroundColor: '#2CD671', maxHeight: '100%' },
  levelPlacement: { position: 'absolute', right: 0, bottom: 0, left: 0 },
}));
