// Runs scripts/<name>.ts, after installing what is missing. Plain JavaScript, because nothing may be installed yet.
import { spawnSync } from 'child_process';
import { existsSync, readdirSync, readFileSync } from 'fs';
import { createRequire } from 'module';
import { fileURLToPath } from 'url';

function stop(sentence) {
  console.error(sentence);
  process.exit(1);
}

function isInstalled() {
  if (!existsSync('node_modules/.package-lock.json')) return false;
  const packagesOf = (file) => JSON.parse(readFileSync(file, 'utf8')).packages;
  const installed = packagesOf('node_modules/.package-lock.json');
  return Object.entries(packagesOf('package-lock.json')).every(
    ([path, wanted]) => !path || wanted.optional || (installed[path] && installed[path].version === wanted.version),
  );
}

/** An installation ends by laying down copies of the patches that it applied. */
function isPatched() {
  return readdirSync('patches').every((name) => {
    const applied = `node_modules/.patches/${name}`;
    return existsSync(applied) && readFileSync(applied).equals(readFileSync(`patches/${name}`));
  });
}

const [major, minor] = process.versions.node.split('.').map(Number);
if (major < 20 || (major === 20 && minor < 20)) {
  stop(`This project needs Node 20.20 or later, and this is Node ${process.versions.node}.`);
}

process.chdir(fileURLToPath(new URL('..', import.meta.url)));
if (!isInstalled() || !isPatched()) {
  console.log('Installing packages…');
  const { status } = spawnSync('npm ci --include=dev --no-audit --no-fund --loglevel=error', {
    shell: true,
    stdio: 'inherit',
  });
  if (status !== 0) stop('The packages could not be installed.');
}

if (existsSync('.env')) process.loadEnvFile('.env');
process.env.EXPO_NO_TELEMETRY = '1';
process.env.EXPO_OFFLINE = '1';

const require = createRequire(import.meta.url);
require('tsx/cjs');
require(`./${process.argv[2]}.ts`)
  .main(process.argv.slice(3))
  .catch((error) => stop(error.stack));
