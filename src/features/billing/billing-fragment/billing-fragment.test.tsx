import { act, screen, userEvent, waitFor } from '@testing-library/react-native';
import { APIError } from '#/api/api-error';
import { renderComponent } from '#/testing/render';
import { BillingFragment } from './billing-fragment';

const VISIT = { id: 7, state: 'completed', visit_type_id: 1 };
const PAID = { ...VISIT, state: 'paid', copay: { price: 49 } };
const LOST = new Error('The answer was lost');
const REFUSED = new APIError('The card was declined', { response: { status: 402, body: {} } });

const loaded = (visit: object) => ({ visit, visits: [visit] }) as never;

beforeEach(() => void jest.spyOn(console, 'info').mockImplementation(() => {}));
afterEach(() => jest.restoreAllMocks());

function setUp(visit: object = VISIT, cents = 4900) {
  const onCharge = jest.fn();
  const fragment = <BillingFragment onCharge={onCharge} />;
  const visit_types = [{ id: 1, billing_default_price_cents: cents }];
  const view = renderComponent(fragment, {
    state: { data: { visits: [{ ...VISIT, ...visit }], visit_types, session: { visit: { visitID: VISIT.id } } } },
  });
  const { ombrixAPI } = view.app.api;
  const charge = jest.spyOn(ombrixAPI, 'chargeVisit').mockResolvedValue({ visit: PAID });
  const load = jest.spyOn(ombrixAPI, 'getVisit').mockResolvedValue(loaded(VISIT));
  const pressCharge = async () => userEvent.press(await screen.findByText('Charge'));
  const comeBack = () => {
    view.rerender(<></>);
    view.rerender(fragment);
  };
  return { ...view, onCharge, charge, load, pressCharge, comeBack };
}

test.each([
  ['the amount asked for is a success', 49, [[]]],
  ['another amount is shown', 60, []],
])('after a lost answer a charge of %s', async (_name, price, successes) => {
  const { app, onCharge, charge, load, pressCharge } = setUp();
  charge.mockRejectedValueOnce(LOST);
  load.mockResolvedValueOnce(loaded(VISIT)).mockResolvedValueOnce(loaded({ ...PAID, copay: { price } }));
  await pressCharge();
  expect(await screen.findByText(`$${price}.00`)).toBeOnTheScreen();
  expect(screen.queryByText('Charge')).toBeNull();
  expect([app.toasts, onCharge.mock.calls]).toEqual([[], successes]);
});

test('while nobody knows whether a charge went through, no other is sent, even after the page was left', async () => {
  const { app, charge, load, pressCharge, comeBack } = setUp();
  charge.mockRejectedValueOnce(LOST);
  load.mockResolvedValueOnce(loaded(VISIT)).mockRejectedValueOnce(LOST).mockRejectedValueOnce(LOST);
  await pressCharge();
  await waitFor(() => expect(app.toasts).toMatchObject([{ message: expect.stringContaining("isn't known yet") }]));
  comeBack();
  await pressCharge();
  await waitFor(() => expect(load).toHaveBeenCalledTimes(3));
  load.mockResolvedValueOnce(loaded(PAID));
  await pressCharge();
  expect(await screen.findByText('$49.00')).toBeOnTheScreen();
  expect(charge).toHaveBeenCalledTimes(1);
});

test('what waits for an earlier charge is not sent after a sign-out', async () => {
  const { app, charge, load, pressCharge, comeBack } = setUp();
  let loseAnswer = () => {};
  charge.mockReturnValueOnce(new Promise((_resolve, reject) => (loseAnswer = () => reject(LOST))));
  await pressCharge();
  comeBack();
  await pressCharge();
  app.api.resetState();
  loseAnswer();
  await waitFor(() => expect(load).toHaveBeenCalledTimes(2));
  await act(async () => {});
  expect(charge).toHaveBeenCalledTimes(1);
});

test('a refusal that comes after the page was left names the patient, also while the next one is charged', async () => {
  const { app, charge, onCharge, pressCharge, rerender, comeBack, updateStore } = setUp();
  await updateStore({ data: { visits: [{ ...VISIT, patient_data: { full_name: 'Ann Archer' } }] } });
  let refuse = () => {};
  charge.mockReturnValueOnce(new Promise((_resolve, reject) => (refuse = () => reject(REFUSED))));
  await pressCharge();
  await waitFor(() => expect(charge).toHaveBeenCalled());
  rerender(<></>);
  refuse();
  const loss = [{ message: 'Ann Archer: The card was declined' }];
  await waitFor(() => expect(app.toasts).toMatchObject(loss));
  await updateStore({ data: { visits: [{ ...VISIT, id: 8 }], session: { visit: { visitID: 8 } } } });
  comeBack();
  await pressCharge();
  await waitFor(() => expect(onCharge).toHaveBeenCalled());
  expect(app.toasts).toMatchObject(loss);
});

test('a visit that a colleague has just decided not to charge shows why, and charges nothing', async () => {
  const { charge, load, onCharge, pressCharge } = setUp();
  load.mockResolvedValueOnce(loaded({ ...VISIT, reason_for_no_charge: 'Follow-up' }));
  await pressCharge();
  expect(await screen.findByText('Follow-up')).toBeOnTheScreen();
  expect([charge.mock.calls, onCharge.mock.calls]).toEqual([[], []]);
});

test('half a cent is charged as the patient reads it', async () => {
  const { charge, pressCharge } = setUp(VISIT, 100.5);
  await pressCharge();
  await waitFor(() => expect(charge).toHaveBeenCalledWith({ visitID: 7, amount: '1.01', forcePrice: true }));
});

test('after a refusal the provider can try again', async () => {
  const { app, onCharge, charge, pressCharge } = setUp();
  charge.mockRejectedValueOnce(REFUSED);
  await pressCharge();
  await waitFor(() => expect(app.toasts).toMatchObject([{ message: REFUSED.message }]));
  await pressCharge();
  await waitFor(() => expect(onCharge).toHaveBeenCalledTimes(1));
  expect(charge.mock.calls.map(([args]) => args)).toEqual(
    Array(2).fill({ visitID: 7, amount: '49.00', forcePrice: true }),
  );
});

test.each([{ state: 'paid' }, { has_been_paid: true }])('a visit with %j offers no charge', async (fields) => {
  setUp(fields);
  expect(await screen.findByText('Charged')).toBeOnTheScreen();
  expect(screen.queryByText('Charge')).toBeNull();
});
