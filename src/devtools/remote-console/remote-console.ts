import { generateShortSecret } from '#/core/utils/digest';
import { safeJSONParse, safeJSONStringify } from '#/core/utils/json';
import { get } from '#/core/utils/records';
import { device } from '#/phone/device/device';
import { developerHost, type HostConnection } from '#/phone/network/developer-host';
import { evaluate } from './evaluate';
import { toPrintable } from './printable';

const DEFAULT_PORT = 8085;
const HOST_NAME = /^[\w.-]+$/;
const FLUSH_DELAY_MS = 50;
const REDIRECTED = ['log', 'error', 'warn', 'info'] as const;

type OutputName = (typeof REDIRECTED)[number];

export interface CommandRecord {
  senderID?: string;
  command?: string;
}

interface ConsoleEvent {
  type: string;
  data: { host?: string; port?: number; type: OutputName; args: unknown[] };
}

const describeFailure = (error: unknown) =>
  error instanceof Error ? [error.message, error.stack ?? ''] : [String(error), ''];

/**
 * Shows a developer's host what the app logs, and runs the expressions that come back. The host may read everything
 * that the app holds, so a build for shipping is made without this module (`load-remote-console.ts`).
 */
export class RemoteConsole {
  private _host: string | undefined;
  private _port: number | undefined;
  /** The connection that was opened last. */
  io: HostConnection | undefined;
  /** The same, once the host has accepted it. */
  private _socket: HostConnection | undefined;
  private _eventQueue: ConsoleEvent[] = [];
  private _queueFlushPending = false;
  private savedConsole: Pick<Console, OutputName> | undefined;

  host(host?: string): string | undefined {
    if (host !== undefined) this._host = host;
    return this._host;
  }

  port(port?: number): number | undefined {
    if (port !== undefined) this._port = port;
    return this._port;
  }

  connected(): boolean {
    return Boolean(this._socket);
  }

  get remoteConsoleActive(): boolean {
    return Boolean(this.savedConsole);
  }

  /** What is not given stays as it was, also a port without digits. Without any host it does nothing. */
  connect(host?: string, port?: string | number): void {
    if (!host && !this._host) return;
    this.disconnect();
    this._host = host || this._host;
    this._port = Number.parseInt(String(port).replace(/[^\d.-]/g, ''), 10) || this._port || DEFAULT_PORT;
    // The client would try it for ever.
    if (HOST_NAME.test(this._host ?? '')) this.listen(developerHost.open(this.getAddress()));
    else console.warn('This is no address of a developer host', this._host);
  }

  disconnect(secret?: string): void {
    this._socket?.emit('unsubscribe', { secret });
    this.io?.close();
    this.io = undefined;
    this._socket = undefined;
    this.disableConsole();
  }

  /** Runs the command if the host says that its sender knows this device's secret. */
  async executeCommand(secret: string, { senderID, command }: CommandRecord): Promise<void> {
    if (!senderID) return;
    try {
      const answer = await developerHost.get(`${this.getAddress()}/validate?senderID=${encodeURIComponent(senderID)}`);
      const validated = safeJSONParse(answer);
      if (validated === undefined) throw new Error("The host's answer is not JSON");
      if (get(validated, 'secret') !== secret) return this.report("Device secret doesn't match");
    } catch (error) {
      return this.report(describeFailure(error).join('\n\n'));
    }
    try {
      console.log(evaluate(command ?? ''));
    } catch (error) {
      console.error(`Error: ${describeFailure(error).join('\n')}`);
    }
  }

  enableConsole(): void {
    const connection = this._socket;
    if (!connection || this.savedConsole) return;
    const { log, error, warn, info } = console;
    this.savedConsole = { log, error, warn, info };
    for (const type of REDIRECTED) console[type] = (...args: unknown[]) => this.write(connection, type, args);
  }

  disableConsole(): void {
    Object.assign(console, this.savedConsole);
    this.savedConsole = undefined;
  }

  private getAddress(): string {
    return `http://${this._host}:${this._port}`;
  }

  private listen(connection: HostConnection): void {
    let secret: string | undefined;
    this.io = connection;
    connection.on('connection', async () => {
      secret = generateShortSecret(await device.getUniqueID());
      // Meanwhile the developer may have disconnected, or the network.
      if (this.io !== connection || !connection.connected) return;
      this._socket = connection;
      connection.emit('subscribe', { secret });
      connection.emit('clear');
      this.enableConsole();
    });
    // Attached once, since the host greets each reconnection anew and a command must not run twice.
    connection.on('run', (command: CommandRecord) => secret && this.executeCommand(secret, command ?? {}));
    connection.on('disconnect', () => this.io === connection && this.disableConsole());
  }

  private write(connection: HostConnection, type: OutputName, args: unknown[]): void {
    this._eventQueue.push({ type: 'console_write', data: { host: this._host, port: this._port, type, args } });
    if (this._queueFlushPending) return;
    this._queueFlushPending = true;
    setTimeout(() => this.flush(connection), FLUSH_DELAY_MS);
  }

  private flush(connection: HostConnection): void {
    const events = this._eventQueue;
    this._eventQueue = [];
    this._queueFlushPending = false;
    for (const { type, data } of events) {
      connection.emit(type, { ...data, args: safeJSONStringify(toPrintable(data.args)) });
    }
  }

  private async report(text: string): Promise<void> {
    await developerHost.get(`${this.getAddress()}/error?error=${encodeURIComponent(text)}`).catch(() => {});
  }
}

export const remoteConsole = new RemoteConsole();
