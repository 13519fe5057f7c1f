import { APIError } from '#/api/api-error';
import type { ConfirmOptions } from '#/component/modal-context';
import type { UserRecord } from '#/core/records/user';
import { DEFAULT_LOCALE } from '#/locales/terms';
import { createStandInApplication } from '#/testing/stand-in-application';
import { PatientFiling } from './patient-filing';

const LOST = new APIError('', { response: { status: 500, isUnanswered: true } });
const REFUSED = new APIError('No such street', { response: { status: 422, body: {} } });

const ROSA = { first_name: 'Rosa', last_name: 'Quinn', dob: '02/01/1990', email: 'rosa@x.test', practice_id: 5 };

/** A practice whose server files patients, and their addresses in a second request. */
function setUp(...known: Partial<UserRecord>[]) {
  const app = createStandInApplication();
  const { ombrixAPI } = app.api;
  const stored: UserRecord[] = known.map((user, index) => ({ ...ROSA, ...user, id: 1 + index }));
  const search = jest
    .spyOn(ombrixAPI, 'searchUsers')
    .mockImplementation(async () => ({ data: { users: [...stored] }, meta: {} }) as never);
  const saveAddress = jest.spyOn(ombrixAPI, 'updateUserAddress').mockResolvedValue({});
  const update = jest.spyOn(ombrixAPI, 'updateUser').mockImplementation(async ({ user, userData }) => {
    const changed = stored.find(({ id }) => id === user?.id);
    return { users: changed ? [Object.assign(changed, userData)] : [] } as never;
  });
  const create = jest.fn(async (details: typeof ROSA): Promise<UserRecord | undefined> => {
    const patient = { ...details, dob: '1990-02-01T12:00:00Z', id: 10 + stored.length };
    stored.push(patient);
    return patient;
  });
  const ask = jest.fn(() => 1);
  const writer = {
    getStore: () => app.store,
    getAPI: () => app.api,
    getCurrentLocale: () => DEFAULT_LOCALE,
    popToast: app.popToast,
    showConfirmModal: ({ onClose }: ConfirmOptions) => {
      onClose?.({ result: ask() });
      return async () => {};
    },
  };
  const open = () => {
    const filing = new PatientFiling();
    return (changes: object = {}) => {
      const details = { ...ROSA, ...changes };
      return filing.file(writer, details, () => create(details));
    };
  };
  const loseAnswer = () =>
    create.mockImplementationOnce(async (details) => {
      stored.push({ ...details, id: 10 + stored.length });
      throw LOST;
    });
  return { stored, search, saveAddress, update, create, ask, open, loseAnswer };
}

test('a patient who was filed without an answer is found, and no namesake counts', async () => {
  const others = [{}, { dob: '1990-02-02' }, { email: 'else@x.test' }];
  const { stored, create, open, loseAnswer } = setUp(...others);
  loseAnswer();
  expect(await open()()).toMatchObject({ id: 13 });
  create.mockRejectedValueOnce(LOST);
  await expect(open()({ dob: '02/02/1990' })).rejects.toMatchObject({ error_codes: ['not_done'] });
  expect(stored).toHaveLength(4);
});

test('while nobody knows, what is corrected reaches the record; somebody else gets one of their own', async () => {
  const { stored, search, open, loseAnswer } = setUp();
  const rosa = open();
  search.mockResolvedValueOnce({ data: {}, meta: {} } as never).mockRejectedValueOnce(LOST);
  loseAnswer();
  await expect(rosa()).rejects.toMatchObject({ error_codes: ['outcome_unknown'] });
  // The form was closed.
  await open()({ first_name: 'Vera', email: 'vera@x.test' });
  await rosa({ last_name: 'Quint' });
  expect(stored.map(({ last_name, email }) => [last_name, email])).toEqual([
    ['Quint', 'rosa@x.test'],
    ['Quinn', 'vera@x.test'],
  ]);
});

test('a refused address leaves a record, which the next press finishes', async () => {
  const { stored, saveAddress, update, create, open } = setUp();
  const patient = { ...ROSA, id: 10 };
  create.mockRejectedValueOnce(Object.assign(new APIError('No such street', REFUSED), { createdPatient: patient }));
  const file = open();
  await expect(file({ address: { line1: 'x' } })).rejects.toThrow('No such street');
  saveAddress.mockRejectedValueOnce(REFUSED);
  await expect(file({ address: { line1: 'y' } })).rejects.toBe(REFUSED);
  expect(await file({ address: { line1: 'z' } })).toMatchObject({ id: 10 });
  expect(saveAddress.mock.lastCall?.[0]).toMatchObject({ userID: 10, address: { line1: 'z' } });
  expect([create.mock.calls.length, update.mock.calls.length, stored.length]).toEqual([1, 0, 0]);
});

test.each([
  ['a twin', 0, { first_name: 'Vera' }, ['Rosa Quinn', 'Vera Quinn']],
  ['a namesake of the same age', 0, { last_name: 'Moss' }, ['Rosa Quinn', 'Rosa Moss']],
  ['a corrected name', 1, { first_name: 'Rosy' }, ['Rosy Quinn']],
])('over a patient without an address, %s is told by whoever typed it', async (_who, answer, changes, names) => {
  const { stored, create, ask, open } = setUp();
  const rosa = { ...ROSA, id: 10 };
  create.mockImplementationOnce(async () => {
    stored.push(rosa);
    throw Object.assign(new APIError('No such street', REFUSED), { createdPatient: rosa });
  });
  const file = open();
  await expect(file({ address: { line1: 'x' } })).rejects.toThrow('No such street');
  ask.mockReturnValueOnce(answer);
  await file({ ...changes, address: { line1: 'y' } });
  expect(stored.map(({ first_name, last_name }) => `${first_name} ${last_name}`)).toEqual(names);
});

test('a patient without an address is finished by the next form, too', async () => {
  const { stored, create, saveAddress, open } = setUp();
  create.mockImplementationOnce(async (details) => {
    stored.push({ ...details, id: 10 });
    throw Object.assign(new APIError('No such street', REFUSED), { createdPatient: stored[0] });
  });
  await expect(open()({ address: { line1: 'x' } })).rejects.toThrow('No such street');
  expect(await open()({ address: { line1: 'y' } })).toMatchObject({ id: 10 });
  expect([create.mock.calls.length, saveAddress.mock.lastCall?.[0].address]).toEqual([1, { line1: 'y' }]);
});

test('a patient whom the practice had before is left alone, also by the next form', async () => {
  const { saveAddress, create, open } = setUp({ address_id: 4 });
  create.mockRejectedValueOnce(LOST).mockResolvedValueOnce(undefined);
  await expect(open()()).rejects.toMatchObject({ error_codes: ['not_done'] });
  expect(await open()({ address: { line1: 'x' } })).toBeUndefined();
  expect(saveAddress).not.toHaveBeenCalled();
});

test('a patient whom the practice has without an address, as after a cut-off registration, gets it', async () => {
  const { saveAddress, create, open } = setUp({});
  create.mockResolvedValueOnce(undefined);
  expect(await open()({ address: { line1: 'x' } })).toMatchObject({ id: 1 });
  expect(saveAddress).toHaveBeenCalledWith({ userID: 1, address: { line1: 'x' } });
});
