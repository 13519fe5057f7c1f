import { screen, userEvent, waitFor } from '@testing-library/react-native';
import { replaceFacility } from '#/phone/facility';
import { links } from '#/phone/links/links';
import { renderComponent } from '#/testing/render';
import { createStandInApplication } from '#/testing/stand-in-application';
import { ReportsPanel } from './reports-panel';

const LAST_RUN = '2021-03-07T14:05:00Z';

test.each([
  ['https://practice.test/report-files/a.csv', true],
  ['javascript:alert(1)', false],
  ['file:///data/secret', false],
])('the file at %s is opened: %s', async (last_run_output_url, isOpened) => {
  const openURL = jest.fn(async (_url: string) => {});
  replaceFacility(links, { openURL });
  const app = createStandInApplication();
  const report = { id: 1, name: 'Visits', last_run_output_url, last_run_output_updated_at: LAST_RUN };
  jest.spyOn(app.api.ombrixAPI, 'getReports').mockResolvedValue({ reports: [report] });

  renderComponent(<ReportsPanel />, { app });
  await userEvent.press(await screen.findByText('Download CSV'));
  await waitFor(() => expect(openURL.mock.calls.length + app.toasts.length).toBe(1));
  expect(openURL.mock.calls).toEqual(isOpened ? [[last_run_output_url]] : []);
});
