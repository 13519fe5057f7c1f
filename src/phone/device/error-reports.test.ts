/*
 * Sends a notice to the practice platform and reads back what arrived, then expects a rejection
 * from a path that answers 404.
 */
import { usePracticePlatform } from '#/testing/practice-api';
import { errorReports } from './error-reports';

const practice = usePracticePlatform();
const notice = { error: new Error('Broke'), environment: {}, context: {}, session: {} };

test('a notice goes out as JSON, and a refused one is no silent loss', async () => {
  const service = { host: `${practice.origin}/errors`, projectID: 1, apiKey: 'key' };
  await errorReports.send(service, notice);
  expect(await practice.callSwitch('/error-reports?practice=')).toMatchObject([{ errors: [{ message: 'Broke' }] }]);

  // A new object, because `send` keeps notifiers by service object and would otherwise reuse the
  // first host's.
  const elsewhere = { ...service, host: `${practice.origin}/nowhere` };
  await expect(errorReports.send(elsewhere, notice)).rejects.toThrow('404');
});
