import { spawn } from 'node:child_process';
import { type AddressInfo, createServer } from 'node:net';
import { setTimeout as sleep } from 'node:timers/promises';
import { PRACTICE_PASSWORD, SEEDED_ACCOUNTS } from '../practice/accounts';
import { startPracticePlatform } from '../practice/platform';

/** The bundler serves the sources, and whatever it is asked for runs in the app: nobody else's to reach. */
const LOOPBACK = '127.0.0.1';

function findFreePort(): Promise<number> {
  return new Promise((resolve) => {
    const server = createServer().listen(0, LOOPBACK, () => {
      const { port } = server.address() as AddressInfo;
      server.close(() => resolve(port));
    });
  });
}

/** Starts the bundler in a process group of its own, which ends with this process, workers included. */
function startMetro(port: number): void {
  // With CI set, Metro wouldn't watch for changes.
  const { CI: _, ...env } = process.env;
  const metro = spawn('node_modules/.bin/expo', ['start', '--localhost', '--port', String(port)], {
    env,
    detached: true,
    stdio: ['ignore', 'ignore', 'inherit'],
  });
  metro.on('exit', () => {
    console.error('The bundler has stopped.');
    process.exit(1);
  });
  process.on('exit', () => {
    try {
      if (metro.pid) process.kill(-metro.pid, 'SIGKILL');
    } catch {
      // It has ended already.
    }
  });
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => process.exit(0));
}

async function waitUntilServing(origin: string): Promise<void> {
  while (!(await fetch(`${origin}/status`).catch(() => undefined))?.ok) await sleep(200);
}

/** Has the bundler make now what the first visitor would wait for. A fault in the code shows in that visitor's window. */
async function prepareFile(origin: string, address = '/'): Promise<string> {
  return (await fetch(new URL(address, origin))).text();
}

/** What a browser asks for after the first page, and needs to sign in. Its address stands in the first bundle. */
async function prepareLaterCode(origin: string, bundle: string): Promise<void> {
  const [, address] = /"([^"]+\/later-code\/contents\.[^"]+)"/.exec(bundle) ?? [];
  if (address) await prepareFile(origin, address);
}

export async function main(): Promise<void> {
  const port = Number(process.env.PORT || 8080);
  const metroPort = await findFreePort();
  const metroOrigin = `http://${LOOPBACK}:${metroPort}`;

  const platform = await startPracticePlatform({ port, metroOrigin }).catch((error: NodeJS.ErrnoException) => {
    if (error.code !== 'EADDRINUSE') throw error;
    console.error(`Port ${port} is taken: stop what uses it, or name another, as in PORT=${port + 1} npm start.`);
    process.exit(1);
  });
  startMetro(metroPort);
  await waitUntilServing(metroOrigin);
  console.log('Preparing the app…');
  const [, script] = /<script src="([^"]+)"/.exec(await prepareFile(metroOrigin)) ?? [];
  const bundle = await prepareFile(metroOrigin, script);

  console.log(`\nThe app is at ${platform.origin}\n`);
  for (const { email, description } of SEEDED_ACCOUNTS) console.log(`  ${email.padEnd(24)}${description}`);
  console.log(`\nTheir password is ${PRACTICE_PASSWORD}\nCtrl-C ends everything.\n`);

  // While the address is being read. Without it the first sign-in waits.
  prepareLaterCode(metroOrigin, bundle).catch(() => {});
}
