import { type ConfigPlugin, withAppBuildGradle } from 'expo/config-plugins';
import { assertSet } from '../lib/shipping';
import { replaceIn } from './edit';

const SETTINGS = ['ANDROID_KEYSTORE', 'ANDROID_KEYSTORE_PASSWORD', 'ANDROID_KEY_ALIAS', 'ANDROID_KEY_PASSWORD'];

/** Gradle reads the settings itself, so that no password is written into the Android project. */
const OWN_KEY = `signingConfigs {
        release {
            def setting = { name ->
                if (!System.getenv(name)) throw new GradleException("A build for shipping needs this setting: " + name)
                return System.getenv(name)
            }
            storeFile file(setting('ANDROID_KEYSTORE'))
            storePassword setting('ANDROID_KEYSTORE_PASSWORD')
            keyAlias setting('ANDROID_KEY_ALIAS')
            keyPassword setting('ANDROID_KEY_PASSWORD')
        }`;

/** Expo's template signs release builds with the debug key, which everybody has. */
export function signWithOwnKey(buildGradle: string): string {
  const release = replaceIn(buildGradle, /( release \{[^}]*signingConfig signingConfigs\.)debug/, '$1release');
  return replaceIn(release, 'signingConfigs {', OWN_KEY);
}

export const withOwnKey: ConfigPlugin = (config) =>
  withAppBuildGradle(config, (mod) => {
    assertSet(SETTINGS, process.env);
    mod.modResults.contents = signWithOwnKey(mod.modResults.contents);
    return mod;
  });
