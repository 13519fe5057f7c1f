import { readFileSync, writeFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { chromium, type Page } from '@playwright/test';
import { type RunningPracticePlatform, startPracticePlatform } from '../../practice/platform';
import { BROWSER_ARGS, findBrowser } from '../../scripts/lib/browser';
import { buildRelease, makeScratchFolder } from '../../scripts/lib/builds';
import { runTool } from '../../scripts/lib/command';

export const PHONE_WINDOW = { width: 390, height: 844 };

/** Makes the app's release build as it is shipped, and gives the folder with its page. */
export async function buildApp(): Promise<string> {
  const folder = makeScratchFolder();
  const { ok, output } = await buildRelease('web', folder);
  if (!ok) throw new Error(output);
  return folder;
}

/** Makes a release build of an entry file that calls `launcher.launch`, and gives the folder with its page. */
export async function buildPage(entryFile: string, metroConfig = 'metro.config.js'): Promise<string> {
  const folder = makeScratchFolder();
  const release = ['export:embed', '--platform', 'web', '--dev', 'false', '--minify', 'true'];
  const files = ['--entry-file', entryFile, '--bundle-output', join(folder, 'app.js'), '--assets-dest', folder];
  const env = { EXPO_NO_TELEMETRY: '1', EXPO_OFFLINE: '1', EXPO_OVERRIDE_METRO_CONFIG: resolve(metroConfig) };
  const { ok, output } = await runTool('expo', [...release, ...files], { env });
  if (!ok) throw new Error(output);
  const template = readFileSync('public/index.html', 'utf8');
  writeFileSync(
    join(folder, 'index.html'),
    template.replace('</body>', '<script src="/app.js" defer></script></body>'),
  );
  return folder;
}

/** Serves a built folder from a practice platform, and hands over a blank, phone-sized page of a fresh browser. */
export async function withPage<Result>(
  webRoot: string,
  use: (page: Page, platform: RunningPracticePlatform) => Promise<Result>,
): Promise<Result> {
  const platform = await startPracticePlatform({ port: 0, webRoot });
  const browser = await chromium.launch({ executablePath: findBrowser(), args: BROWSER_ARGS });
  try {
    return await use(await browser.newPage({ baseURL: platform.origin, viewport: PHONE_WINDOW }), platform);
  } finally {
    await browser.close();
    await platform.close();
  }
}

/** Slows the page's processor four times, to that of a modest phone. */
export async function slowDown(page: Page): Promise<void> {
  const devTools = await page.context().newCDPSession(page);
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: 4 });
}
