import { act, screen, userEvent } from '@testing-library/react-native';
import { createRef } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { InstanceOf } from '#/framework/component/types';
import { renderComponent } from '#/testing/render';
import { Form } from '#/ui/fields/form/form';
import { TextField } from '#/ui/fields/text/text-field';
import { MFAUnlock } from './mfa-unlock';

const Host = componentFactory(
  'UnlockHost',
  ({ Parent }) =>
    class UnlockHost extends Parent {
      override render() {
        return (
          <Form ref={this.setFormReference}>
            <TextField field="confirm_code" caption="Code" validate="required" />
          </Form>
        );
      }
    },
  { mixins: [MFAUnlock] },
);

const LOCKED = { optionType: 'SMS', email: 'ann@example.test', data: { auth: { sms: '0000000100' } } };
const FOUND = { auth: { sms: '0000000171' } };

beforeEach(() => void jest.spyOn(console, 'info').mockImplementation(() => {}));
afterEach(() => jest.restoreAllMocks());

function setUp() {
  const reference = createRef<InstanceOf<typeof Host>>();
  const view = renderComponent(<Host ref={reference} />, { state: { data: { session: { unlock: LOCKED } } } });
  if (!reference.current) throw new Error('The host did not mount');
  return { ...view, host: reference.current, api: view.app.api.ombrixAPI };
}

test.each([
  [{ success: true, data: [FOUND] }, FOUND, []],
  [{ data: [] }, {}, []],
  [{ success: false, data: [FOUND] }, LOCKED.data, ['Invalid user data, please try again.']],
])('the recovery answer %j leaves %j in the unlock record', async (answer, data, messages) => {
  const { api, app, host, store } = setUp();
  jest.spyOn(api, 'getRecoveryPhoneNumber').mockResolvedValue(answer);
  await act(() => host.getRecoveryPhoneNumber().catch(() => {}));

  expect(store.getState().data.session.unlock).toEqual({ ...LOCKED, data });
  expect(app.toasts.map(({ message }) => message)).toEqual(messages);
});

test("the code is sent for the locked account, and checked as it was typed, but not while it's missing", async () => {
  const { api, host } = setUp();
  const send = jest.spyOn(api, 'sendUnlockCode').mockResolvedValue({});
  const check = jest.spyOn(api, 'verifyUnlockCode').mockResolvedValue({});

  await act(() => host.sendUnlockCode());
  await act(() => host.onVerifyPress().catch(() => {}));
  await userEvent.paste(screen.getByLabelText('Code'), 'aB3x');
  await act(() => host.onVerifyPress());

  expect(send.mock.calls).toEqual([[{ email: LOCKED.email, type: 'SMS' }]]);
  expect(check.mock.calls).toEqual([[{ email: LOCKED.email, token: 'aB3x' }]]);
});
