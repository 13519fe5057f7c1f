import { readFileSync } from 'node:fs';
import { assertReadyToShip } from './shipping';
import { listSourceFiles } from './source-files';

const settingsIn = (text: string) => new Set(text.match(/EXPO_PUBLIC_\w+/g));
const listed = settingsIn(readFileSync('.env.example', 'utf8'));

test('the example lists exactly the settings that the app reads', () => {
  const sources = listSourceFiles('src').map((file) => readFileSync(file, 'utf8'));
  expect(settingsIn(sources.join('\n'))).toEqual(listed);
});

test('a build for shipping names the setting that it lacks', () => {
  const complete = Object.fromEntries([...listed].map((name) => [name, 'set']));

  expect(() => assertReadyToShip({ ...complete, EXPO_PUBLIC_UPDATES_URL: '' })).not.toThrow();
  expect(() => assertReadyToShip({ ...complete, EXPO_PUBLIC_ALPHA_VAULT_URL: '' })).toThrow(
    /: EXPO_PUBLIC_ALPHA_VAULT_URL$/,
  );
});
