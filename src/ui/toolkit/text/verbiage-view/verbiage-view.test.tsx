import { act, fireEvent, screen } from '@testing-library/react-native';
import { WebView } from 'react-native-webview';
import { replaceFacility } from '#/phone/facility';
import { links } from '#/phone/links/links';
import { renderComponent } from '#/testing/render';
import { VerbiageView } from './verbiage-view';

const getWebView = () => screen.UNSAFE_getByType(WebView);
const postUnsealed = (data: string) => fireEvent(getWebView(), 'message', { nativeEvent: { data } });
/** As the page's own script does it. */
function post(data: string) {
  const [, seal] = /sendToApp\('(\w+:)address:'/.exec(getWebView().props.source.html) ?? [];
  postUnsealed(`${seal}${data}`);
}

test('plain text wins over a verbiage, and the alternate text stands in for an empty one', () => {
  renderComponent(<VerbiageView text="Plain" verbiage="Rich" />);
  expect(screen.getByText('Plain')).toBeOnTheScreen();

  screen.rerender(<VerbiageView verbiage="" alternateText="Other" />);
  expect(getWebView().props.source.html).toContain('<div>Other</div>');
});

test('takes the height of its content without loading the page again', () => {
  renderComponent(<VerbiageView verbiage="Terms" autoHeight testID="terms" />);
  const { source } = getWebView().props;
  expect(screen.getByTestId('terms')).toHaveStyle({ height: 45 });

  for (const text of ['{"width":300,"height":120}', '', 'no JSON', '{"height":"tall"}']) post(`message:${text}`);
  expect(screen.getByTestId('terms')).toHaveStyle({ height: 120 });
  post('message:{"height":10000}');
  expect(screen.getByTestId('terms')).toHaveStyle({ height: 8000 });
  expect(getWebView().props.source).toBe(source);
});

test('links open in the system and never inside; one that cannot open says so', async () => {
  const info = jest.spyOn(console, 'info').mockImplementation(() => {});
  const openURL = jest.fn().mockResolvedValueOnce(undefined).mockRejectedValue(new Error('No mail program'));
  replaceFacility(links, { openURL });
  const { app } = renderComponent(<VerbiageView verbiage="Terms" />);
  const mayLoad = (url: string) => getWebView().props.onShouldStartLoadWithRequest({ url });

  expect(['about:blank', 'tel:123', 'intent://x'].map(mayLoad)).toEqual([true, false, false]);
  await act(async () => post('address:mailto:a@example.test'));
  await act(async () => postUnsealed('address:https://stranger.test'));

  expect(openURL.mock.calls).toEqual([['tel://123'], ['mailto:a@example.test']]);
  expect(app.toasts).toMatchObject([{ type: 'error' }]);
  info.mockRestore();
});
