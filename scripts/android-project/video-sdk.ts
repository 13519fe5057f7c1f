import { type ConfigPlugin, withAndroidManifest, withMainApplication } from 'expo/config-plugins';
import { replaceIn } from './edit';

/** Autolinking registers one package of a library: the SDK's module, but not the two that hold its views. */
const withViews: ConfigPlugin = (config) =>
  withMainApplication(config, (mod) => {
    mod.modResults.contents = replaceIn(
      mod.modResults.contents,
      /PackageList\(this\)\.packages\.apply \{/,
      `$&
          add(com.opentokreactnative.OTRNPublisherPackage())
          add(com.opentokreactnative.OTRNSubscriberPackage())`,
    );
    return mod;
  });

/** The SDK's plugin also asks for a permission that the app blocks. */
const withoutBlockedPermissions: ConfigPlugin = (config) =>
  withAndroidManifest(config, (mod) => {
    const { manifest } = mod.modResults;
    const blocked = config.android?.blockedPermissions ?? [];
    manifest['uses-permission'] = manifest['uses-permission']?.filter(
      ({ $ }) => $['tools:node'] === 'remove' || !blocked.includes($['android:name']),
    );
    return mod;
  });

/** Stands before the SDK's own plugin in the list, since the last plugin is the first to change a file. */
export const withVideoSDK: ConfigPlugin = (config) => withoutBlockedPermissions(withViews(config));
