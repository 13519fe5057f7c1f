import { extend, get, type PlainRecord, set } from '#/core/utils/records';
import { castValueToPrimitive } from '#/core/utils/values';

/** The key under which a bare payload is wrapped. */
const WRAPPER_KEYS = new Map([
  ['videoSessionStreamCreated', 'stream'],
  ['videoSessionStreamDestroyed', 'stream'],
  ['videoPublisherStreamCreated', 'stream'],
  ['videoPublisherStreamDestroyed', 'stream'],
  ['videoSessionConnected', 'target'],
  ['videoSessionDisconnected', 'target'],
  ['videoSessionConnectionCreated', 'connection'],
  ['videoSessionConnectionDestroyed', 'connection'],
]);

const CONNECTION_DATA_KEYS = new Map([
  ['user_id', 'userID'],
  ['visit_id', 'visitID'],
  ['role', 'userRole'],
]);

function objectAt(source: unknown, path: string): PlainRecord | undefined {
  const value = get<PlainRecord>(source, path);
  return typeof value === 'object' ? value : undefined;
}

/** The server stamps each connection with a text such as "user_id=42;role=patient;visit_id=7". */
export function parseConnectionData(target: PlainRecord, data: unknown): void {
  if (typeof data !== 'string') return;
  for (const [, key = '', value = ''] of data.matchAll(/\b(\w+)=([^;]*)/g)) {
    set(target, CONNECTION_DATA_KEYS.get(key) ?? key, castValueToPrimitive(value));
  }
}

function unifyStream(event: PlainRecord): PlainRecord | undefined {
  const stream = objectAt(event, 'stream');
  if (!stream) return undefined;
  stream.id = stream.streamId = stream.id ?? stream.streamId;
  stream.sessionId = get(event, 'target.sessionId') ?? get(event, 'target.id') ?? stream.sessionId;
  parseConnectionData(stream, get(stream, 'connection.data'));
  return stream;
}

function unifySession(event: PlainRecord): PlainRecord | undefined {
  event.session = event.target;
  return objectAt(event, 'target');
}

function unifyConnection(event: PlainRecord): PlainRecord | undefined {
  const connection = objectAt(event, 'connection');
  if (connection) parseConnectionData(connection, connection.data);
  return connection;
}

function unifySubscriber(event: PlainRecord): PlainRecord | undefined {
  const stream =
    objectAt(event, 'target.stream') ?? objectAt(event, 'reason.target.stream') ?? objectAt(event, 'reason.stream');
  event.stream ??= stream;
  return stream;
}

/** Each kind of event, and the step that completes it and gives the object it is about. */
const EVENT_KINDS: [RegExp, (event: PlainRecord) => PlainRecord | undefined][] = [
  [/^video(Session|Publisher)Stream/, unifyStream],
  [/^videoSession(Connected|Disconnected|Reconnected|Reconnecting)$/, unifySession],
  [/^videoSessionConnection/, unifyConnection],
  [/^videoSubscriber(AudioLevel|Connected|Disconnected|Error|Video(DataReceived|Disable|Enabled))/, unifySubscriber],
];

/**
 * Gives the video platform's events one shape, and copies the extra fields onto the stream, session or connection
 * that the event is about. The payload is changed in place. One that is no object, such as an audio level, stays.
 */
export function unifyOpenTokEvent(eventName: string, payload: object | null | undefined, extra?: object): PlainRecord;
export function unifyOpenTokEvent(eventName: string, payload: unknown, extra?: object): unknown;
export function unifyOpenTokEvent(eventName: string, payload: unknown, extra?: object): unknown {
  const wrapperKey = WRAPPER_KEYS.get(eventName);
  const event = wrapperKey ? { [wrapperKey]: payload } : (payload ?? {});
  if (typeof event !== 'object') return event;

  const unify = EVENT_KINDS.find(([pattern]) => pattern.test(eventName))?.[1];
  const target = unify?.(event as PlainRecord);
  if (target) extend(target, extra);
  return event;
}
