import { existsSync, readFileSync, rmSync } from 'node:fs';
import { join, relative } from 'node:path';
import { ensureJourneyBrowser } from './lib/browser';
import { buildRelease, makeScratchFolder, useLocalSettings } from './lib/builds';
import { type Outcome, runTool } from './lib/command';

interface Counts {
  passed: number;
  failed: number;
}

const total: Counts = { passed: 0, failed: 0 };

/** Runs a step, and shows its output only when it fails. A step without tests of its own counts as one. */
async function step(name: string, running: Promise<Outcome>, count?: () => Counts | undefined): Promise<boolean> {
  const started = Date.now();
  const { ok, output } = await running;
  const { passed, failed } = count?.() ?? { passed: ok ? 1 : 0, failed: 0 };
  total.passed += passed;
  total.failed += ok ? failed : Math.max(failed, 1);
  if (!ok) console.log(`\n${output.trim()}\n`);
  console.log(`${ok ? 'ok    ' : 'FAILED'} ${name} (${Math.round((Date.now() - started) / 1000)} s)`);
  return ok;
}

function readReport<Report>(file: string): Report | undefined {
  return existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : undefined;
}

function runUnitTests(folder: string, args: string[]): Promise<boolean> {
  const file = join(folder, 'unit.json');
  const running = runTool('jest', ['--json', '--outputFile', file, ...args]).then(({ ok, output }) => ({
    ok,
    output: output.replace(/^PASS .*\n/gm, ''),
  }));
  return step('unit and component tests', running, () => {
    const report = readReport<{ numPassedTests: number; numFailedTests: number }>(file);
    return report && { passed: report.numPassedTests, failed: report.numFailedTests };
  });
}

interface Suite {
  suites?: Suite[];
  specs: { file: string; line: number; title: string; tests: { status: string }[] }[];
}

interface JourneyReport {
  suites: Suite[];
  stats: { expected: number; unexpected: number };
}

/** The journeys that passed only at the second try. */
const listUnsteady = ({ suites = [], specs }: Suite): string[] => [
  ...specs
    .filter(({ tests }) => tests.some(({ status }) => status === 'flaky'))
    .map(({ file, line, title }) => `e2e/${file}:${line} ${title}`),
  ...suites.flatMap(listUnsteady),
];

async function runJourneys(folder: string, args: string[]): Promise<void> {
  const file = join(folder, 'journeys.json');
  const env = { WEB_ROOT: join(folder, 'web'), PLAYWRIGHT_JSON_OUTPUT_FILE: file };
  // Beside the scratch folder, so that the pictures of a failure outlast the run.
  const pictures = `${folder}-failures`;
  const running = runTool('playwright', ['test', '--reporter=dot,json', `--output=${pictures}`, ...args], { env });
  let unsteady: string[] = [];
  const ok = await step('journeys', running, () => {
    const report = readReport<JourneyReport>(file);
    if (!report) return undefined;
    unsteady = report.suites.flatMap(listUnsteady);
    return { passed: report.stats.expected + unsteady.length, failed: report.stats.unexpected };
  });
  for (const journey of unsteady) console.log(`       only at the second try: ${journey}`);
  if (unsteady.length > 0) console.log(`       what the first one met: ${relative('.', pictures)}`);
  else if (ok) rmSync(pictures, { recursive: true, force: true });
}

async function prepareJourneys(folder: string): Promise<boolean> {
  const [built] = await Promise.all([
    step('web build', buildRelease('web', join(folder, 'web'))),
    ensureJourneyBrowser(),
  ]);
  return built;
}

/** What watches no clock, and may go on beside the journeys. */
function checkSources(folder: string): Promise<boolean[]> {
  const check = (tool: string, ...args: string[]) => runTool(tool, args, { lowPriority: true });
  return Promise.all([
    step('format', check('biome', 'check', '.')),
    step('types', check('tsc', '--noEmit')),
    step('lint', check('oxlint', '--type-aware', '--format=unix')),
    step('import rules', check('tsx', 'scripts/check-imports.ts')),
    step('Android project', check('tsx', 'scripts/check-android.ts')),
    step('Android bundle', buildRelease('android', join(folder, 'android'), { lowPriority: true })),
  ]);
}

async function runEverything(folder: string): Promise<void> {
  const sources = checkSources(folder);
  // Unit tests and journeys run against real clocks, so neither gets into the way of the other.
  const [built] = await Promise.all([prepareJourneys(folder), runUnitTests(folder, [])]);
  if (built) await runJourneys(folder, []);
  await sources;
}

/** Without arguments, everything. With them, the journeys under `e2e/` or the unit tests that they name. */
export async function main(args: string[]): Promise<void> {
  useLocalSettings();
  const folder = makeScratchFolder();

  if (args.length === 0) await runEverything(folder);
  else if (!args.some((arg) => /(^|\/)e2e\b/.test(arg))) await runUnitTests(folder, args);
  else if (await prepareJourneys(folder)) await runJourneys(folder, args);

  console.log(`${total.passed} passed, ${total.failed} failed`);
  process.exitCode = total.failed > 0 ? 1 : 0;
}
