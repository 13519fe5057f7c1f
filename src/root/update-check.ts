import { Platform } from 'react-native';
import { ConfigManager } from '#/core/config/config-manager';
import { updates } from '#/phone/device/updates';

/** A slow update service must not keep anybody from a visit. */
const CHECK_TIME_LIMIT = 5000;

function isNewerBundlePublished(deploymentKey: string): Promise<boolean> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => resolve(false), CHECK_TIME_LIMIT);
    updates
      .isNewerBundlePublished(deploymentKey)
      .finally(() => clearTimeout(timer))
      .then(resolve, reject);
  });
}

/** Installs the environment's newer code bundle, if there is one. True when the app is about to restart with it. */
export async function checkForUpdates(environment: string | undefined, onDownloading: () => void): Promise<boolean> {
  if (!updates.isEnabled()) return false;
  const keys = new ConfigManager(environment).getConfig().updates;
  const deploymentKey = keys?.[Platform.OS === 'ios' ? 'ios' : 'android'].deploymentKey;
  try {
    if (!deploymentKey || !(await isNewerBundlePublished(deploymentKey))) return false;
    onDownloading();
    await updates.installAndRestart();
    return true;
  } catch {
    console.warn('The update check failed; starting with the installed code');
    return false;
  }
}
