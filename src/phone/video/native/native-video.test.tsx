import { act, render, screen } from '@testing-library/react-native';
import { PermissionsAndroid } from 'react-native';
import { video } from '../video';
import type { Handlers, PublisherEvents, SessionEvents, SubscriberEvents, VideoStream } from '../video-types';

// The SDK's script half runs as it is, over a stand-in for its native half.
const mockListeners = new Set<{ name: string; listener: (event: object) => void }>();
const mockCalls: string[] = [];
jest.mock('opentok-react-native', () =>
  jest.requireActual('../../../../node_modules/opentok-react-native/lib/commonjs'),
);
jest.mock('axios', () => async () => {});
jest.mock('react-native/Libraries/TurboModule/TurboModuleRegistry', () => {
  const registry = jest.requireActual('react-native/Libraries/TurboModule/TurboModuleRegistry');
  const member = (name: string) => (listener: (event: object) => void) => {
    const entry = { name, listener };
    if (name.startsWith('on')) mockListeners.add(entry);
    else mockCalls.push(name);
    return { remove: () => mockListeners.delete(entry) };
  };
  const sdk = new Proxy({}, { get: (_target, name: string) => member(name) });
  return {
    ...registry,
    getEnforcing: (name: string) => (name === 'OpentokReactNative' ? sdk : registry.getEnforcing(name)),
  };
});

const sessionId = 'room';
const own = { connectionId: 'own', data: 'user_id=1' };
const other = { connectionId: 'other', data: 'user_id=2' };
const sdkStream = { streamId: 'theirs', connection: other, hasAudio: true, hasVideo: true, videoType: 'camera' };
let events: [name: string, event: unknown][];

const recorder = <Events,>() =>
  new Proxy({} as Handlers<Events>, { get: (_target, name: string) => (event: unknown) => events.push([name, event]) });
const eventsNamed = (wanted: string) => events.filter(([name]) => name === wanted).map(([, event]) => event);
const pass = () => act(() => jest.advanceTimersByTimeAsync(500));

function raise(name: string, event: object) {
  act(() => {
    for (const entry of mockListeners) if (entry.name === name) entry.listener({ sessionId, ...event });
  });
}

function enter() {
  const session = render(
    <video.Session apiKey="key" sessionId={sessionId} token="token" eventHandlers={recorder<SessionEvents>()} />,
  );
  raise('onSessionConnected', { connection: own });
  return session;
}

beforeEach(() => {
  jest.useFakeTimers();
  events = [];
  mockCalls.length = 0;
});
afterEach(() => jest.useRealTimers());

test("a signal carries its sender's connection data, and comes once in a second stay", () => {
  enter().unmount();
  enter();
  raise('onConnectionCreated', other);
  for (const connectionId of ['other', 'own', 'unknown']) raise('onSignalReceived', { type: 'wave', connectionId });
  expect(eventsNamed('signal')).toMatchObject([
    { from: { data: 'user_id=2' } },
    { from: { data: 'user_id=1' } },
    { from: undefined },
  ]);
});

test.each([
  ['forceDisconnected', undefined],
  ['networkDisconnected', { sessionId: undefined, code: 'ConnectionDropped', message: '' }],
])('an end from outside is told as %s', (reason, error) => {
  enter();
  if (error) raise('onSessionError', error);
  raise('onSessionDisconnected', {});
  expect(eventsNamed('sessionDisconnected')).toEqual([{ sessionId, reason }]);
});

test('views outside the session component publish and subscribe in it, and let go when they unmount', async () => {
  jest.spyOn(PermissionsAndroid, 'requestMultiple').mockImplementation(jest.fn().mockResolvedValue({}));
  enter();
  raise('onStreamCreated', sdkStream);
  const stream = eventsNamed('streamCreated')[0] as VideoStream;
  const properties = {
    subscribeToAudio: true,
    subscribeToVideo: true,
    publishAudio: false,
    publishVideo: true,
    cameraPosition: 'front',
  } as const;
  const views = render(
    <>
      <video.Publisher sessionId={sessionId} properties={properties} eventHandlers={recorder<PublisherEvents>()} />
      <video.Subscriber
        sessionId={sessionId}
        stream={stream}
        properties={properties}
        eventHandlers={recorder<SubscriberEvents>()}
      />
    </>,
  );
  act(() => video.subscribeToStream(stream.streamId, properties));
  await pass();

  expect(screen.UNSAFE_getByProps({ sessionId, publishAudio: false })).toBeDefined();
  expect(screen.UNSAFE_getByProps({ sessionId, streamId: 'theirs', audioVolume: 100 })).toBeDefined();
  views.unmount();
  expect(mockCalls).toEqual(['initSession', 'connect', 'publish', 'unpublish', 'removeSubscriber']);
});
