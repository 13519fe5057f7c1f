import { unifyOpenTokEvent } from './unified-events';

const data = 'user_id=42;role=patient;visit_id=7;code=007';
const stamped = { userID: 42, userRole: 'patient', visitID: 7, code: '007' };
const extra = { attendee: true };

test.each([
  ['videoSessionStreamCreated', { streamId: 's', connection: { data } }, { stream: { id: 's', ...stamped, ...extra } }],
  [
    'videoSessionStreamPropertyChanged',
    { stream: { id: 's' }, target: { id: 'room' } },
    { stream: { streamId: 's', sessionId: 'room', ...extra } },
  ],
  ['videoSessionConnected', { id: 'room' }, { session: { id: 'room', ...extra }, target: { id: 'room' } }],
  ['videoSessionConnectionCreated', { data }, { connection: { ...stamped, ...extra } }],
  ['videoSubscriberVideoDisableWarningLifted', { reason: { stream: { id: 's' } } }, { stream: { id: 's', ...extra } }],
])('%s is unified', (name, payload, expected) => {
  expect(unifyOpenTokEvent(name, payload, extra)).toMatchObject(expected);
});

test('events about nothing, and odd payloads, pass unharmed', () => {
  expect(unifyOpenTokEvent('videoSessionSignal', { target: {} }, extra)).toEqual({ target: {} });
  expect(unifyOpenTokEvent('videoSubscriberAudioLevel', 0.4, extra)).toBe(0.4);
  expect(unifyOpenTokEvent('videoSessionReconnecting', undefined, extra)).toEqual({});
});
