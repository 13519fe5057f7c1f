import { generateShortSecret } from '#/core/utils/digest';
import { device } from '#/phone/device/device';
import { replaceFacility } from '#/phone/facility';
import { developerHost, type HostConnection } from '#/phone/network/developer-host';
import { pass } from '#/testing/fake-time';
import { RemoteConsole } from './remote-console';

const SECRET = generateShortSecret('device-1');

/** A host that vouches for the sender "dev" alone. */
function standInHost() {
  const listeners: Record<string, (...args: unknown[]) => unknown> = {};
  const emitted: [string, unknown?][] = [];
  const reports: string[] = [];
  const connection = {
    connected: true,
    on: (event: string, listener: (...args: unknown[]) => unknown) => void (listeners[event] = listener),
    emit: (event: string, data?: unknown) => void emitted.push([event, data]),
    close: jest.fn(),
  };
  replaceFacility(developerHost, {
    open: jest.fn(() => connection as unknown as HostConnection),
    async get(url) {
      const { pathname, searchParams } = new URL(url);
      if (pathname === '/error') reports.push(searchParams.get('error') ?? '');
      const sender = searchParams.get('senderID');
      return sender === 'garbled' ? '<html>' : JSON.stringify({ secret: sender === 'dev' ? SECRET : 'other' });
    },
  });
  const receive = async (event: string, data?: unknown) => {
    await listeners[event]?.(data);
    await pass(60);
  };
  const lines = () =>
    emitted.flatMap(([event, data]) => {
      const { type, args } = (data ?? {}) as { type: string; args: string };
      return event === 'console_write' ? [[type, ...JSON.parse(args)]] : [];
    });
  return { connection, emitted, reports, receive, lines };
}

const remoteConsole = new RemoteConsole();
let host: ReturnType<typeof standInHost>;

beforeEach(async () => {
  jest.useFakeTimers();
  replaceFacility(device, { getUniqueID: async () => 'device-1' });
  host = standInHost();
  remoteConsole.connect('host');
  await host.receive('connection');
});

afterEach(() => {
  remoteConsole.disconnect();
  jest.useRealTimers();
});

test('while a host is subscribed it gets the console, in order and without secrets', async () => {
  const itself: Record<string, unknown> = { a: 1 };
  itself.itself = itself;
  console.log({ token: 'x', user: { password: 'x', card: { number: '4111' }, name: 'Ann' } }, 42);
  console.warn(itself, () => {}, new (class Store {})());
  console.error(new TypeError('broken'));
  await pass(60);

  expect(host.emitted.slice(0, 2)).toEqual([
    ['subscribe', { secret: SECRET }],
    ['clear', undefined],
  ]);
  expect(host.lines()).toEqual([
    ['log', { user: { name: 'Ann' } }, 42],
    ['warn', { a: 1, itself: '[Circular]' }, expect.stringContaining('Function'), '[Store]'],
    ['error', expect.stringContaining('TypeError: broken')],
  ]);
});

test('the console is its own again when the host is gone', async () => {
  const redirected = console.log;
  await host.receive('disconnect');
  expect(console.log).not.toBe(redirected);
  expect(remoteConsole.connected()).toBe(true);
  remoteConsole.disconnect();
  expect(remoteConsole.connected()).toBe(false);
  expect([remoteConsole.host(), remoteConsole.port()]).toEqual(['host', 8085]);
});

test.each([
  ['the value of a command', { senderID: 'dev', command: '6 * 7 // answer' }, [['log', 42]], []],
  [
    'a command that throws',
    { senderID: 'dev', command: 'missing.name' },
    [['error', expect.stringContaining('missing')]],
    [],
  ],
  ["another sender's command", { senderID: 'eve', command: '6 * 7' }, [], ["Device secret doesn't match"]],
  ['an answer that is no JSON', { senderID: 'garbled', command: '6 * 7' }, [], [expect.stringContaining('JSON')]],
  ['a command of nobody', { command: '6 * 7' }, [], []],
])('the host hears of %s', async (_case, command, lines, reports) => {
  await host.receive('run', command);
  expect([host.lines(), host.reports]).toEqual([lines, reports]);
});

test('after a reconnection a command still runs once', async () => {
  await host.receive('disconnect');
  await host.receive('connection');
  await host.receive('run', { senderID: 'dev', command: '"once"' });
  expect(host.lines()).toEqual([['log', 'once']]);
});

test.each([
  [undefined, undefined, []],
  ['other', '80a85', ['http://other:8085']],
  ['other', 'none', ['http://other:8085']],
  ['other', '90', ['http://other:90']],
  ['no address', '90', []],
])('a new remote console told to connect to %p and port %p', (name, port, addresses) => {
  const fresh = new RemoteConsole();
  const { open } = developerHost as jest.Mocked<typeof developerHost>;
  open.mockClear();
  fresh.connect(name, port);
  expect(open.mock.calls.flat()).toEqual(addresses);
});
