/*
 * Runs the video components over the SDK's own script and a fake native module. That module notes
 * the calls it gets in mockCalls and keeps its listeners, to which raise plays native events; what
 * the components then tell the app lands in events. The adapter's sessions and endings live in
 * module state that outlasts a test, so the clean-up after each one has to unmount every stay and
 * let its ending run out.
 */
import { act, render, screen } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { PermissionsAndroid } from 'react-native';
import { pass } from '#/testing/fake-time';
import { video } from '../video';
import type { Handlers, PublisherEvents, SessionEvents, SubscriberEvents, VideoStream } from '../video-types';

// The SDK's script half runs as it is, over a stand-in for its native half.
const mockListeners = new Set<{ name: string; listener: (event: object) => void }>();
/**
 * Jest lifts the mock factories above the imports and lets them use outer variables only if their
 * names begin with "mock".
 */
const mockCalls: string[] = [];
jest.mock('opentok-react-native', () => jest.requireActual('../../../../node_modules/opentok-react-native/lib/module'));
// A call to axios resolves to undefined, and nothing goes over the network.
jest.mock('axios', () => async () => {});
jest.mock('react-native/Libraries/TurboModule/TurboModuleRegistry', () => {
  const registry = jest.requireActual('react-native/Libraries/TurboModule/TurboModuleRegistry');
  // Names that begin with "on" subscribe a listener; any other name is noted as a call. Both
  // answer an object with remove, which does nothing for a call, as its entry was never added.
  const member = (name: string) => (listener: (event: object) => void) => {
    const entry = { name, listener };
    if (name.startsWith('on')) mockListeners.add(entry);
    else mockCalls.push(name);
    return { remove: () => mockListeners.delete(entry) };
  };
  // Answers whatever name the SDK asks for, so its native methods need no list here.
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
const stays: { unmount(): void }[] = [];
let events: [name: string, event: unknown][];

/**
 * Any handler name yields a function that notes the name with its event. The comma keeps the type
 * parameter from being read as a JSX tag.
 */
const recorder = <Events,>() =>
  new Proxy({} as Handlers<Events>, { get: (_target, name: string) => (event: unknown) => events.push([name, event]) });
const eventsNamed = (wanted: string) => events.filter(([name]) => name === wanted).map(([, event]) => event);

/**
 * The event is spread last, so it can override the session id, as NO_SESSION does with undefined.
 */
function raise(name: string, event: object) {
  act(() => {
    for (const entry of mockListeners) if (entry.name === name) entry.listener({ sessionId, ...event });
  });
}

/** Android names the session in only some of its events. */
const NO_SESSION = { sessionId: undefined };

function enter(views?: ReactNode) {
  const session = render(
    <>
      <video.Session apiKey="key" sessionId={sessionId} token="token" eventHandlers={recorder<SessionEvents>()} />
      {views}
    </>,
  );
  // Gives the adapter its own connection id, without which leaving wouldn't wait for the SDK's
  // end. While an earlier stay is still ending, no adapter is there to hear this.
  raise('onSessionConnected', { connection: own });
  stays.push(session);
  return session;
}

beforeEach(() => {
  jest.useFakeTimers();
  events = [];
  // Emptied in place, because the fake module keeps pushing to this same array.
  mockCalls.length = 0;
});
afterEach(async () => {
  // Taking the entries out with splice leaves the list empty for the next test.
  for (const stay of stays.splice(0)) stay.unmount();
  // As long as LONGEST_ENDING, so an ending that no SDK event settled times out here. Otherwise
  // the next test's session would find it and draw nothing. It needs the fake clock, so real
  // timers come back afterwards.
  await pass(5000);
  jest.useRealTimers();
});

test("a signal carries its sender's connection data, and comes once in a second stay", () => {
  enter().unmount();
  // Settles the first stay's ending, so that the second one mounts at once.
  raise('onSessionDisconnected', {});
  enter();
  raise('onConnectionCreated', other);
  for (const connectionId of ['other', 'own', 'unknown']) raise('onSignalReceived', { type: 'wave', connectionId });
  // The array's length is compared too, so a signal told twice would fail. The own connection is
  // known from onSessionConnected, the other from onConnectionCreated, and the third id from
  // nowhere.
  expect(eventsNamed('signal')).toMatchObject([
    { from: { data: 'user_id=2' } },
    { from: { data: 'user_id=1' } },
    { from: undefined },
  ]);
});

test('an end of which the SDK says nothing more is no removal', () => {
  enter();
  raise('onSessionDisconnected', {});
  expect(eventsNamed('sessionDisconnected')).toEqual([{ sessionId, reason: 'networkDisconnected' }]);
});

test('a stay leaves no listener behind', () => {
  enter().unmount();
  // Leaving keeps one listener that waits for the SDK's end; this event makes it remove itself.
  raise('onSessionDisconnected', {});
  expect([...mockListeners]).toEqual([]);
});

test('a second stay connects only once the SDK has ended the first', async () => {
  enter().unmount();
  enter();
  await pass(500);
  // The second session is mounted but draws nothing while the first one's ending is pending, so it
  // has made no call yet.
  expect(mockCalls).toEqual(['initSession', 'connect', 'disconnect']);
  raise('onSessionDisconnected', {});
  await pass(500);
  expect(mockCalls.slice(3)).toEqual(['initSession', 'connect']);
});

test('a picture that the other side switches off or on is told', () => {
  enter();
  // Reaches the app through the adapter's own native listener, which needs no session id.
  raise('onStreamPropertyChanged', {
    ...NO_SESSION,
    stream: { ...sdkStream, hasVideo: false },
    changedProperty: 'hasVideo',
  });
  expect(eventsNamed('streamPropertyChanged')).toMatchObject([{ stream: { streamId: 'theirs', hasVideo: false } }]);
});

describe('a publisher', () => {
  // Looked up anew at each call, so that it shows the props of the latest drawing.
  const sdkView = () => screen.UNSAFE_getByProps({ sessionId, videoSource: 'camera' });

  async function publish() {
    jest.spyOn(PermissionsAndroid, 'requestMultiple').mockImplementation(jest.fn().mockResolvedValue({}));
    const properties = {
      publishAudio: false,
      publishVideo: true,
      withholdVideo: true,
      cameraPosition: 'front',
    } as const;
    const call = enter(
      <video.Publisher sessionId={sessionId} properties={properties} eventHandlers={recorder<PublisherEvents>()} />,
    );
    await pass(500);
    return call;
  }

  test('ends before the session that it leaves together with', async () => {
    const call = await publish();
    call.unmount();
    await pass(0);
    // Only the last two calls count here, whatever came before them.
    expect(mockCalls.slice(-2)).toEqual(['unpublish', 'disconnect']);
  });

  test('sends a withheld picture only while nobody else is connected', async () => {
    await publish();
    expect(sdkView().props.publishVideo).toBe(true);
    raise('onConnectionCreated', other);
    // One other connection makes company, so withholdVideo turns the wanted true into false; when
    // it leaves, the company is empty and the picture is sent again.
    expect(sdkView().props.publishVideo).toBe(false);
    raise('onConnectionDestroyed', other);
    expect(sdkView().props.publishVideo).toBe(true);
  });
});

test('views outside the session component publish and subscribe in it, and let go when they unmount', async () => {
  jest.spyOn(PermissionsAndroid, 'requestMultiple').mockImplementation(jest.fn().mockResolvedValue({}));
  // The session stands in a tree of its own, so the views below find it by its id alone.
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
  // Outlasts the 200 ms that a stream's view waits before it mounts the SDK's.
  await pass(500);

  expect(screen.UNSAFE_getByProps({ sessionId, publishAudio: false })).toBeDefined();
  // The properties name no volume, so the default of 100 applies.
  expect(screen.UNSAFE_getByProps({ sessionId, streamId: 'theirs', audioVolume: 100 })).toBeDefined();
  views.unmount();
  // No disconnect, since the session's tree is still mounted. Its hidden view for the stream is
  // still in its pause, as the clock hasn't moved.
  expect(mockCalls).toEqual(['initSession', 'connect', 'publish', 'unpublish', 'removeSubscriber']);
});
