import media from '../../assets/media.json';
import { getMediaAsset, hasMediaAsset } from './assets';

it.each([
  ['cvc-code', 'cvc-code.png', 'images/cvc-code.png', media.images['cvc-code'].hash],
  ['images/visa', 'images/visa.png', 'images/images/visa.png'],
  ['visit-join-notification-sound.mp3', 'audio/visit-join-notification-sound.mp3'],
])('finds one file under every alias of %s', (...aliases) => {
  expect(new Set(aliases.map((alias) => getMediaAsset(alias))).size).toBe(1);
  expect(getMediaAsset(aliases[0] ?? '', true)).toMatch(/^data:(image\/png|audio\/wav);base64,./);
});

it.each(['visa', 'cvc-code.jpg', 'visit-join-notification-sound', 'constructor'])('throws for %s', (name) => {
  expect(hasMediaAsset(name)).toBe(false);
  expect(() => getMediaAsset(name)).toThrow(`Asset: ${name} not found`);
});

it('knows a name without data', () => {
  expect(getMediaAsset('background-web')).toEqual({ uri: null });
});
