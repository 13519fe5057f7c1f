import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { AndroidConfig, type ConfigPlugin, withAndroidManifest, withDangerousMod } from 'expo/config-plugins';

const NAME = 'no_transfer';
export const RULES = `@xml/${NAME}`;

/** All that Android copies of an app. The web views' cookies lie in the root, the app's own storage in a database. */
const PLACES = ['root', 'file', 'database', 'sharedpref'].flatMap((place) => [place, `device_${place}`]);
const EXCLUDED = [...PLACES, 'external'].map((place) => `    <exclude domain="${place}" path="."/>\n`).join('');

const withRules: ConfigPlugin = (config) =>
  withDangerousMod(config, [
    'android',
    (mod) => {
      const folder = join(mod.modRequest.platformProjectRoot, 'app/src/main/res/xml');
      mkdirSync(folder, { recursive: true });
      const sections = ['cloud-backup', 'device-transfer'].map((mode) => `  <${mode}>\n${EXCLUDED}  </${mode}>\n`);
      writeFileSync(
        join(folder, `${NAME}.xml`),
        `<?xml version="1.0" encoding="utf-8"?>\n<data-extraction-rules>\n${sections.join('')}</data-extraction-rules>\n`,
      );
      return mod;
    },
  ]);

/** From Android 12 on, `allowBackup` no longer keeps a transfer to a new phone from taking the app's data along. */
export const withoutTransfer: ConfigPlugin = (config) =>
  withAndroidManifest(withRules(config), (mod) => {
    AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults).$['android:dataExtractionRules'] = RULES;
    return mod;
  });
