import * as ExpoUpdates from 'expo-updates';

/** New code bundles over the air. */
export interface Updates {
  /** False in a build without a signing certificate: such a build takes no bundle at all. */
  isEnabled(): boolean;
  isNewerBundlePublished(deploymentKey: string): Promise<boolean>;
  /** Downloads the bundle and restarts with it. Fails when its signature doesn't fit the build's certificate. */
  installAndRestart(): Promise<void>;
}

export const updates: Updates = {
  isEnabled: () => ExpoUpdates.isEnabled && !__DEV__,
  async isNewerBundlePublished(deploymentKey) {
    ExpoUpdates.setUpdateRequestHeadersOverride({ 'expo-channel-name': deploymentKey });
    const { isAvailable, isRollBackToEmbedded } = await ExpoUpdates.checkForUpdateAsync();
    return isAvailable || isRollBackToEmbedded;
  },
  async installAndRestart() {
    const { isNew, isRollBackToEmbedded } = await ExpoUpdates.fetchUpdateAsync();
    // A restart with the same bundle would check, download and restart without end.
    if (!isNew && !isRollBackToEmbedded) throw new Error('No new bundle was downloaded');
    await ExpoUpdates.reloadAsync();
  },
};
