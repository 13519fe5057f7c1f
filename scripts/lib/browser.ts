import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { chromium } from '@playwright/test';
import { runCommand, runTool } from './command';

const BROWSER_NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

/** A test camera and microphone, calls over loopback, and no traffic of the browser's own. */
export const BROWSER_ARGS = [
  '--use-fake-device-for-media-stream',
  '--use-fake-ui-for-media-stream',
  '--allow-loopback-in-peer-connection',
  '--disable-background-networking',
  '--disable-quic',
];

function findOnPath(name: string): string | undefined {
  const path: string = process.env.PATH ?? '';
  return path
    .split(delimiter)
    .map((folder) => join(folder, name))
    .find(existsSync);
}

export function findBrowser(): string | undefined {
  return (
    process.env.BROWSER_PATH ||
    BROWSER_NAMES.map(findOnPath).find(Boolean) ||
    [chromium.executablePath()].find(existsSync)
  );
}

export async function ensureBrowser(): Promise<void> {
  if (findBrowser()) return;
  console.log('Installing a browser…');
  if (findOnPath('apt-get') && process.getuid?.() === 0) {
    await runCommand('apt-get', ['update']);
    await runCommand('apt-get', ['install', '-y', 'chromium'], { DEBIAN_FRONTEND: 'noninteractive' });
    if (findBrowser()) return;
  }
  const { output } = await runTool('playwright', ['install', 'chromium']);
  if (!findBrowser()) throw new Error(`No browser could be installed; name a Chromium in BROWSER_PATH.\n${output}`);
}
