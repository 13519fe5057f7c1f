// Does what Gradle does with Node before it compiles anything, then looks for what would fail only on a phone.
import { execFile } from 'node:child_process';
import { cpSync, readdirSync, readFileSync, symlinkSync } from 'node:fs';
import { basename, extname, join, resolve } from 'node:path';
import { promisify } from 'node:util';
import { RULES } from './android-project/no-transfer';
import { signWithOwnKey } from './android-project/signing';
import { makeScratchFolder } from './lib/builds';

interface Library {
  root: string;
  platforms: { android: { sourceDir: string; packageInstance: string } };
}

/** What packages ask for as they are used, and fail without. */
const ASKED_AT_RUN_TIME = [
  'ACCESS_FINE_LOCATION',
  'BLUETOOTH_CONNECT',
  'CAMERA',
  'RECORD_AUDIO',
  // To take a picture on Android 7 to 9.
  'WRITE_EXTERNAL_STORAGE',
].map((name) => `android.permission.${name}`);

const run = promisify(execFile);
const scratch = makeScratchFolder();
const app = join(scratch, 'android/app');

async function runNode(script: string, ...args: string[]): Promise<string> {
  const { stdout } = await run('node', [resolve('node_modules', script), ...args], {
    env: { ...process.env, CI: '1' },
  });
  return stdout;
}

/** In a copy, because Expo writes `android/` and may change `package.json`. */
async function writeProject(): Promise<void> {
  for (const name of ['package.json', 'app.config.js']) cpSync(name, join(scratch, name));
  for (const name of ['assets', 'scripts', 'src']) symlinkSync(resolve(name), join(scratch, name));
  await runNode('expo/bin/cli', 'prebuild', scratch, '--platform', 'android', '--no-install');
}

async function listLibraries(): Promise<Library[]> {
  const autolinking = 'expo-modules-autolinking/bin/expo-modules-autolinking.js';
  const config = await runNode(autolinking, 'react-native-config', '--platform', 'android', '--json');
  return Object.values(JSON.parse(config).dependencies);
}

async function generateCode({ root }: Library): Promise<void> {
  const { codegenConfig } = JSON.parse(readFileSync(join(root, 'package.json'), 'utf8'));
  if (!codegenConfig) return;
  const { name, jsSrcsDir } = codegenConfig;
  const schema = join(scratch, `${name}.json`);
  const combine = '@react-native/codegen/lib/cli/combine/combine-js-to-schema-cli.js';
  await runNode(combine, '--platform', 'android', schema, join(root, jsSrcsDir));
  const target = ['--outputDir', join(scratch, name), '--libraryName', name, '--javaPackageName', 'generated'];
  const generate = 'react-native/scripts/generate-specs-cli.js';
  await runNode(generate, '--platform', 'android', '--schemaPath', schema, ...target);
}

function listClasses(folder: string): { name: string; source: string }[] {
  return readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((file) => /\.(kt|java)$/.test(file))
    .map((file) => ({ name: basename(file, extname(file)), source: readFileSync(join(folder, file), 'utf8') }));
}

function readClass(wanted: string): string {
  return listClasses(app).find(({ name }) => name === wanted)?.source ?? '';
}

/** Autolinking registers one package of a library, however many it has. */
function findUnregisteredViews(libraries: Library[]): string[] {
  const application = readClass('MainApplication');
  const registered = [application, ...libraries.map(({ platforms }) => platforms.android.packageInstance)].join();
  return libraries
    .flatMap(({ platforms }) => listClasses(platforms.android.sourceDir))
    .filter(({ name, source }) => name.endsWith('Package') && source.includes('createViewManagers'))
    .filter(({ name }) => !registered.includes(`${name}()`))
    .map(({ name }) => `Nothing registers the views of ${name}`);
}

const readManifest = () => readFileSync(join(app, 'src/main/AndroidManifest.xml'), 'utf8');

function findBlockedPermissions(): string[] {
  const manifest = readManifest();
  return [...manifest.matchAll(/name="([\w.]+)" tools:node="remove"/g)]
    .map(([, permission = '']) => permission)
    .filter((permission) => manifest.includes(`name="${permission}"/>`) || ASKED_AT_RUN_TIME.includes(permission))
    .map((permission) => `${permission} is blocked and asked for`);
}

function findRepeatedLinks(): string[] {
  const dropsOldLink = /savedInstanceState != null .* intent\.data = null/.test(readClass('MainActivity'));
  return dropsOldLink ? [] : ['A return from the list of recent apps follows the link that once opened the app'];
}

/** A library's plugin may bring rules of its own. */
function findTransfers(): string[] {
  const isExcluded = readManifest().includes(`android:dataExtractionRules="${RULES}"`);
  return isExcluded ? [] : ["A transfer to a new phone takes the app's data along"];
}

async function check(): Promise<void> {
  const linking = listLibraries();
  const [libraries, generated] = await Promise.all([
    linking,
    linking.then((found) => Promise.allSettled(found.map(generateCode))),
    writeProject(),
  ]);
  const faults = [
    ...generated.flatMap((result) => (result.status === 'rejected' ? [String(result.reason)] : [])),
    ...findUnregisteredViews(libraries),
    ...findBlockedPermissions(),
    ...findRepeatedLinks(),
    ...findTransfers(),
  ];
  signWithOwnKey(readFileSync(join(app, 'build.gradle'), 'utf8'));
  for (const fault of faults) console.error(fault);
  process.exitCode = faults.length > 0 ? 1 : 0;
}

void check();
