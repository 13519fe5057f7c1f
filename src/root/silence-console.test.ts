import { silenceConsole } from './silence-console';

test('nothing that is logged comes out, and what is no function stays', () => {
  const log = jest.fn();
  const target = { log, debug: log, name: 'console' };
  silenceConsole(target);
  target.log('a secret');
  target.debug('a secret');
  expect([log.mock.calls, target.name]).toEqual([[], 'console']);
});
