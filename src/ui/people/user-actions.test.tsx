/*
 * Runs `updateUser` of the `UserActions` mixin in a small host component whose form starts out
 * equal to the stored user. `setUp` replaces the calls to the server and to the health record,
 * then gives back `save`, which changes the form and submits it. The tests count what is sent to
 * the server and what is written into the insurance policy, and compare the result that says
 * whether to navigate. Some change the store before or during a save, to see whose data is used.
 */
import { act, waitFor } from '@testing-library/react-native';
import { createRef } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { InsuranceData } from '#/core/records/insurance';
import type { InstanceOf } from '#/framework/component/types';
import { renderComponent } from '#/testing/render';
import { createStandInApplication } from '#/testing/stand-in-application';
import { Form } from '#/ui/fields/form/form';
import { TextField } from '#/ui/fields/text/text-field';
import { UserActions } from './user-actions';

/**
 * Used for the stored user and for the form's fields alike, so an untouched form holds no change.
 */
const STORED = { first_name: 'Ann', last_name: 'Lane', dob: '07/23/1988' };
const ZIP = '97209';

/**
 * The least that the mixin needs here: a form it has a reference to, with one field for each
 * stored value and the ZIP code.
 */
const Host = componentFactory(
  'UserHost',
  ({ Parent }) =>
    class UserHost extends Parent {
      override render() {
        return (
          <Form ref={this.setFormReference}>
            {Object.entries(STORED).map(([field, value]) => (
              <TextField key={field} field={field} value={value} />
            ))}
            <TextField field="address.zip" value={ZIP} />
          </Form>
        );
      }
    },
  { mixins: [UserActions] },
);

/**
 * Has no date of birth, which is why a new date leaves this policy as it is.
 */
const OWN_POLICY = { relationship_to_patient: 'Self', policy_holder_last_name: 'Lane' };
/**
 * Keeps the holder's last name equal to the patient's, so that only the relationship can explain
 * why a new name is not written.
 */
const SPOUSE_POLICY = { ...OWN_POLICY, relationship_to_patient: 'spouse' };

afterEach(() => jest.restoreAllMocks());

/**
 * `takesInsurance` becomes a preference of practice 7, which the session names as the current one.
 */
function setUp(insurance: InsuranceData, takesInsurance = true) {
  const app = createStandInApplication();
  const send = jest.spyOn(app.api.ombrixAPI, 'updateUser').mockImplementation(jest.fn().mockResolvedValue({}));
  const reference = createRef<InstanceOf<typeof Host>>();
  const users = [{ ...STORED, id: 1, role: 'patient', email: 'ann@example.test', address_id: 3 }];
  const addresses = [{ id: 3, zip: ZIP }];
  const preferences = [{ owner_type: 'Practice', owner_id: 7, name: 'accept_manual_insurance', value: takesInsurance }];
  const session = { currentUserID: 1, currentPracticeID: 7 };
  const state = { data: { users, addresses, preferences, session } };
  const { updateStore } = renderComponent(<Host ref={reference} />, { app, state });
  const host = reference.current;
  // Stops at the cause if mounting failed, and lets the code below use `host` without a null
  // check.
  if (!host) throw new Error('The host did not mount');

  const write = jest.fn(async () => {});
  // Set on the instance itself, so these take precedence over the mixin's methods: the record
  // holds the given policy, and rewriting it is merely counted.
  Object.assign(host, { getHealthDocument: async () => ({ insurance }), updateInsuranceDataAction: write });
  // The form is changed in an `act` of its own, so the change is in place before the save begins.
  // A rejection becomes the string "failed", which a test can compare like any result.
  const save = async (changes: object) => {
    await act(async () => host.setFormData(changes));
    return act(() => host.updateUser().catch(() => 'failed'));
  };
  return { app, host, send, write, save, updateStore };
}

test('a health record that is only to be at hand keeps nobody waiting', async () => {
  const app = createStandInApplication();
  // Never answers. If this read counted as waiting, the host would wait for good.
  const read = jest.spyOn(app.api.zemloxAPI, 'getPHIDocument').mockReturnValue(new Promise<never>(() => {}));
  const reference = createRef<InstanceOf<typeof Host>>();
  const users = [{ id: 1, role: 'patient', email: 'ann@example.test', vault_health_doc_id: 'document' }];
  const state = { data: { users, phi: [{ id: 'document', vaultID: 'vault' }], session: { currentUserID: 1 } } };
  renderComponent(<Host ref={reference} />, { app, state });

  // Only once the read has begun does it mean anything that the host is not waiting.
  await waitFor(() => expect(read).toHaveBeenCalled());
  expect(reference.current?.isWaiting()).toBe(false);
});

// The three outcomes vary independently. A new ZIP code, for one, is sent and leads to navigation
// but rewrites no policy, while a new date is sent and does nothing else.
test.each<[string, InsuranceData, object, { sent: number; rewritten: number; willNavigate: boolean }]>([
  ['nothing', OWN_POLICY, {}, { sent: 0, rewritten: 0, willNavigate: false }],
  ["the policy holder's name", OWN_POLICY, { last_name: 'Fox' }, { sent: 1, rewritten: 1, willNavigate: true }],
  ['a date that the policy lacks', OWN_POLICY, { dob: '01/01/1990' }, { sent: 1, rewritten: 0, willNavigate: false }],
  [
    "the name, on a spouse's policy",
    SPOUSE_POLICY,
    { last_name: 'Fox' },
    { sent: 1, rewritten: 0, willNavigate: false },
  ],
  ['the ZIP code', SPOUSE_POLICY, { address: { zip: '97301' } }, { sent: 1, rewritten: 0, willNavigate: true }],
])('a change of %s', async (_case, insurance, changes, { willNavigate, ...counts }) => {
  const { send, write, save } = setUp(insurance);
  expect(await save(changes)).toEqual({ success: true, willNavigate });
  expect({ sent: send.mock.calls.length, rewritten: write.mock.calls.length }).toEqual(counts);
});

test('what another device has changed is neither sent back nor put into the policy', async () => {
  // The policy already has the name that the store is about to receive, whereas the form's field
  // was rendered with "Lane".
  const { send, write, save, updateStore } = setUp({ ...OWN_POLICY, policy_holder_last_name: 'Fox' });
  await updateStore({ data: { users: [{ id: 1, last_name: 'Fox' }] } });
  await save({ first_name: 'Anna' });
  expect(send.mock.calls).toMatchObject([[{ userData: { first_name: 'Anna' } }]]);
  // `toMatchObject` above would accept further fields, so the keys are compared exactly: the last
  // name must not be among them.
  expect(Object.keys(send.mock.calls[0]?.[0].userData ?? {})).toEqual(['first_name']);
  expect(write).not.toHaveBeenCalled();
});

test('where no insurance is taken, nobody is asked to verify it again', async () => {
  const { app, save } = setUp(OWN_POLICY, false);
  // The same change leads to navigation in the table above, where the practice takes insurance.
  expect(await save({ last_name: 'Fox' })).toEqual({ success: true, willNavigate: false });
  expect(app.toasts).toMatchObject([{ type: 'success' }]);
});

test('a policy that could not be rewritten is tried again by the next save', async () => {
  jest.spyOn(console, 'info').mockImplementation(() => {});
  const { app, write, save } = setUp(OWN_POLICY);
  // Only the first rewriting fails; the second falls back to the mock that succeeds.
  write.mockRejectedValueOnce(new Error('The vault is down'));

  expect(await save({ last_name: 'Fox' })).toBe('failed');
  expect(app.toasts).toMatchObject([{ type: 'error', message: 'The vault is down' }]);
  // The same name is saved again, and the policy must still be written, as the first attempt did
  // not get that far.
  expect(await save({ last_name: 'Fox' })).toEqual({ success: true, willNavigate: true });
  expect(write).toHaveBeenCalledTimes(2);
});

test("a switch to a dependent during the save leaves the dependent's policy alone", async () => {
  const { host, write, updateStore } = setUp(OWN_POLICY);
  // Gives each user a health document of their own, so the final check can tell whose was used.
  const users = [1, 2].map((id) => ({
    id,
    role: 'patient',
    email: `${id}@example.test`,
    vault_health_doc_id: `document-${id}`,
  }));
  await updateStore({ data: { users, phi: users.map(({ vault_health_doc_id: id }) => ({ id })) } });
  let answer = () => {};
  // Holds the update open until `answer` is called, which leaves room for the switch in the middle
  // of the save.
  Object.assign(host, { updateUserAction: () => new Promise<void>((resolve) => (answer = resolve)) });

  let saved: Promise<unknown> | undefined;
  await act(async () => host.setFormData({ last_name: 'Fox' }));
  // Keeps the promise without awaiting it: the save cannot end before `answer` is called further
  // down.
  await act(async () => void (saved = host.updateUser()));
  await updateStore({ data: { session: { currentUserID: 2 } } });
  answer();
  await act(() => saved);
  // One write, for the user and the document with which the save began, although user 2 is current
  // by then.
  expect(write.mock.calls).toMatchObject([[{ userID: 1, healthRecord: { id: 'document-1' } }]]);
});
