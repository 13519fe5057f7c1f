import { mkdirSync, mkdtempSync, rmSync } from 'node:fs';
import { resolve } from 'node:path';
import { type CommandOptions, type Outcome, runTool } from './command';

/** A folder of this run's own, so that runs side by side don't disturb each other. It goes when the run ends. */
export function makeScratchFolder(): string {
  mkdirSync('.build', { recursive: true });
  const folder = mkdtempSync(resolve('.build/run-'));
  process.on('exit', () => rmSync(folder, { recursive: true, force: true }));
  return folder;
}

/** The release build of a platform; for Android that is the Hermes bundle. */
export function buildRelease(platform: 'web' | 'android', folder: string, options?: CommandOptions): Promise<Outcome> {
  return runTool('expo', ['export', '--platform', platform, '--output-dir', folder], options);
}

/** Drops the app's settings from this process and its children, so that checks never reach a real platform. */
export function useLocalSettings(): void {
  for (const name of Object.keys(process.env)) if (name.startsWith('EXPO_PUBLIC_')) delete process.env[name];
  process.env.EXPO_NO_DOTENV = '1';
}
