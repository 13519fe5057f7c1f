import { spawnSync } from 'node:child_process';
import { ensureBrowser } from './lib/browser';
import { useLocalSettings } from './lib/builds';
import { listSourceFiles } from './lib/source-files';

/** Runs the benchmarks one after the other, or those whose file names hold one of the arguments. */
export async function main(names: string[]): Promise<void> {
  useLocalSettings();
  await ensureBrowser();
  for (const file of listSourceFiles('bench').sort()) {
    if (!file.endsWith('.bench.ts') || (names.length > 0 && !names.some((name) => file.includes(name)))) continue;
    if (spawnSync('node_modules/.bin/tsx', [file], { stdio: 'inherit' }).status !== 0) process.exitCode = 1;
  }
}
