import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { chromium } from '@playwright/test';
import { runCommand, runTool } from './command';

const BROWSER_NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
/** The same browser without a window's share of it, which takes a quarter off the journeys' time. */
const LIGHT_BROWSER = 'chromium-headless-shell';

/** This list takes the place of Playwright's own, so it repeats those of its entries that matter here. */
const DISABLED_FEATURES = [
  // With a process of its own, a frame of rich text gets clicks that are aimed at where it stood before a scroll.
  'IsolateSandboxedIframes',
  // Every new window would load these as pages of their own, which costs more than starting the app.
  'WebUIOmniboxPopup',
  'WebUIOmniboxAimPopup',
  'AimEnabled',
  'AvoidUnnecessaryBeforeUnloadCheckSync',
  'DestroyProfileOnBrowserClose',
  'HttpsUpgrades',
  'LensOverlay',
  'MediaRouter',
  'NetworkTimeServiceQuerying',
  'OptimizationHints',
  'PaintHolding',
  'PreconnectToSearch',
  'ThirdPartyStoragePartitioning',
];

/** A test camera and microphone, calls over loopback, and no traffic of the browser's own. */
export const BROWSER_ARGS = [
  // At the usual 20 pictures a second, a call takes a quarter more of the processor.
  '--use-fake-device-for-media-stream=fps=5',
  '--use-fake-ui-for-media-stream',
  '--allow-loopback-in-peer-connection',
  '--disable-background-networking',
  '--disable-quic',
  `--disable-features=${DISABLED_FEATURES.join()}`,
];

function findOnPath(name: string): string | undefined {
  const path: string = process.env.PATH ?? '';
  return path
    .split(delimiter)
    .map((folder) => join(folder, name))
    .find(existsSync);
}

/** A whole browser. Speed is measured in that, since its figures are the ones to compare with. */
export function findBrowser(): string | undefined {
  return (
    process.env.BROWSER_PATH ||
    BROWSER_NAMES.map(findOnPath).find(Boolean) ||
    [chromium.executablePath()].find(existsSync)
  );
}

/** The lightest browser that holds a journey. */
export function findJourneyBrowser(): string | undefined {
  return process.env.BROWSER_PATH || findOnPath(LIGHT_BROWSER) || findBrowser();
}

const canInstallPackages = () => Boolean(findOnPath('apt-get')) && process.getuid?.() === 0;

async function installPackage(name: string): Promise<void> {
  await runCommand('apt-get', ['install', '-y', name], { env: { DEBIAN_FRONTEND: 'noninteractive' } });
}

async function ensure(find: () => string | undefined, debianPackage: string): Promise<void> {
  if (find()) return;
  console.log('Installing a browser…');
  if (canInstallPackages()) {
    await runCommand('apt-get', ['update']);
    await installPackage(debianPackage);
    if (find()) return;
  }
  const { output } = await runTool('playwright', ['install', 'chromium']);
  if (!find()) throw new Error(`No browser could be installed; name a Chromium in BROWSER_PATH.\n${output}`);
}

export const ensureBrowser = (): Promise<void> => ensure(findBrowser, 'chromium');

export async function ensureJourneyBrowser(): Promise<void> {
  const hasOnlyWholeBrowser = !process.env.BROWSER_PATH && !findOnPath(LIGHT_BROWSER) && findBrowser();
  // The whole one will do where no list of packages names the lighter one.
  if (hasOnlyWholeBrowser && canInstallPackages() && (await runCommand('apt-cache', ['show', LIGHT_BROWSER])).ok) {
    await installPackage(LIGHT_BROWSER);
  }
  await ensure(findJourneyBrowser, LIGHT_BROWSER);
}
