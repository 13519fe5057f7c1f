import type { OTSessionEventHandlers } from 'opentok-react-native';
import { subscriptions } from '../subscriptions';
import type {
  DisconnectReason,
  Handlers,
  SessionEvents,
  SessionHandle,
  VideoConnection,
  VideoStream,
} from '../video-types';
import { nativeModule, toConnection, toError, toStream } from './sdk';

const openSessions = new Map<string, SessionAdapter>();
/** The stays that the app has left, until the SDK has ended them. */
const endingStays = new Map<string, Promise<void>>();
const companyListeners = new Set<() => void>();
const LONGEST_ENDING = 5000;

export function isOwnStream(sessionId: string, { connection }: VideoStream): boolean {
  return openSessions.get(sessionId)?.ownConnectionId === connection.id;
}

/** Whether somebody else is connected, and so could subscribe. */
export function hasCompany(sessionId: string): boolean {
  return Boolean(openSessions.get(sessionId)?.company.size);
}

export function listenToCompany(listener: () => void): () => void {
  companyListeners.add(listener);
  return () => companyListeners.delete(listener);
}

/** The SDK files sessions by their id: the late end of one stay would make it forget the next. */
export function getEndingStay(sessionId: string): Promise<void> | undefined {
  return endingStays.get(sessionId);
}

function watchEnding(sessionId: string): void {
  const ending = new Promise<void>((resolve) => {
    const finish = () => {
      listener.remove();
      clearTimeout(timer);
      endingStays.delete(sessionId);
      resolve();
    };
    const listener = nativeModule().onSessionDisconnected((event) => {
      if (event.sessionId === sessionId) finish();
    });
    const timer = setTimeout(finish, LONGEST_ENDING);
  });
  endingStays.set(sessionId, ending);
}

/** Turns the events of one SDK session into ours. */
export class SessionAdapter {
  readonly streams = new Map<string, VideoStream>();
  /** The ids of the others' connections. */
  readonly company = new Set<string>();
  private readonly connections = new Map<string, VideoConnection>();
  /** Known once connected. */
  ownConnectionId?: string;
  private nativeListeners: { remove(): void }[] = [];

  constructor(
    private readonly sessionId: string,
    private readonly getHandlers: () => Handlers<SessionEvents>,
    private readonly handle: SessionHandle,
  ) {}

  readonly sdkHandlers: OTSessionEventHandlers = {
    archiveStarted: (event) => this.handlers?.archiveStarted(event),
    archiveStopped: (event) => this.handlers?.archiveStopped(event),
    connectionCreated: (event) => {
      this.noteCompany(event.connectionId, true);
      this.handlers?.connectionCreated(this.remember(toConnection(event)));
    },
    connectionDestroyed: (event) => {
      this.noteCompany(event.connectionId, false);
      this.handlers?.connectionDestroyed(toConnection(event));
    },
    sessionConnected: ({ connection }) => {
      this.ownConnectionId = this.remember(toConnection(connection)).id;
      this.handlers?.sessionConnected({ sessionId: this.sessionId, ref: this.handle });
    },
    sessionReconnecting: () => this.handlers?.sessionReconnecting({ target: { sessionId: this.sessionId } }),
    sessionReconnected: () => this.handlers?.sessionReconnected({ target: { sessionId: this.sessionId } }),
    // The SDK names only the id of the sender's connection.
    signal: ({ type, data, connectionId }) =>
      this.handlers?.signal({ type, data, from: this.connections.get(connectionId) }),
    streamCreated: (event) => {
      const stream = toStream(event);
      this.streams.set(stream.streamId, stream);
      this.handlers?.streamCreated(stream);
    },
    streamDestroyed: (event) => {
      this.streams.delete(event.streamId);
      this.handlers?.streamDestroyed(toStream(event));
    },
  };

  open(): void {
    openSessions.set(this.sessionId, this);
    this.nativeListeners = [
      nativeModule().onSessionError((event) => {
        if (event.sessionId && event.sessionId !== this.sessionId) return;
        this.handlers?.error(toError(event));
        if (!this.ownConnectionId) this.close('networkDisconnected');
      }),
      nativeModule().onSessionDisconnected(({ sessionId }) => {
        // Before the connection, this is the late end of an earlier stay in the same session.
        // The SDK names no reason: whether somebody was removed is for the server to say.
        if (sessionId === this.sessionId && this.ownConnectionId) this.close('networkDisconnected');
      }),
      nativeModule().onStreamPropertyChanged(({ stream, changedProperty }) => {
        this.handlers?.streamPropertyChanged({ stream: toStream(stream), changedProperty });
      }),
    ];
  }

  close(reason: DisconnectReason): void {
    const { handlers, sessionId } = this;
    if (!handlers) return;
    openSessions.delete(sessionId);
    for (const listener of this.nativeListeners) listener.remove();
    if (reason === 'clientDisconnected' && this.ownConnectionId) watchEnding(sessionId);
    for (const streamId of this.streams.keys()) subscriptions.remove(streamId);
    handlers.sessionDisconnected({ sessionId, reason });
  }

  /** None once closed, though the SDK's component goes later and would tell of the next stay too. */
  private get handlers(): Handlers<SessionEvents> | undefined {
    return openSessions.get(this.sessionId) === this ? this.getHandlers() : undefined;
  }

  private noteCompany(connectionId: string, isPresent: boolean): void {
    if (isPresent && connectionId !== this.ownConnectionId) this.company.add(connectionId);
    else this.company.delete(connectionId);
    for (const listener of companyListeners) listener();
  }

  private remember(connection: VideoConnection): VideoConnection {
    this.connections.set(connection.id, connection);
    return { ...connection };
  }
}
