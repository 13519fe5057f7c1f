import { act, screen, userEvent, waitFor } from '@testing-library/react-native';
import type { Eligibility } from '#/api/routes/insurance-routes';
import type { InsuranceData } from '#/core/records/insurance';
import { createResolvable } from '#/core/utils/promises';
import type { EntryArgs } from '#/navigation/route-entry';
import { ANN, insuranceSetting, KID, PRACTICE_ID } from '#/testing/insurance-setting';
import { renderPage } from '#/testing/render-page';
import { insuranceShouldMountFactory } from './insurance-should-mount';
import './insurance-page/insurance-page';
import './review-insurance/review-insurance-information-page';

const POLICY = { trading_partner_id: 3, trading_partner_name: 'Acme Health' };

beforeEach(() => jest.spyOn(console, 'info').mockImplementation(() => {}));
afterEach(() => jest.restoreAllMocks());

test.each<[string, object, InsuranceData, { question: boolean; page: boolean }]>([
  ['no insurance taken', { accept_supported_insurance: false }, {}, { question: false, page: false }],
  ['no policy yet', {}, {}, { question: true, page: true }],
  ['a policy', {}, POLICY, { question: false, page: false }],
  ['declined', {}, { no_insurance: true }, { question: false, page: false }],
  [
    'declined, but required',
    { require_validated_insurance: true },
    { no_insurance: true },
    { question: false, page: true },
  ],
])('enrollment with %s', async (_case, settings, policy, expected) => {
  const { app, state } = insuranceSetting({ ...settings }, { [ANN.vault_health_doc_id]: policy });
  await act(() => app.store.multiDispatchUpdate(state));
  const { store } = app;
  const args = { app, store, state: store.getState(), selectors: store.selectors, direction: 'forward' } as const;
  const shows = (onPage: boolean) => insuranceShouldMountFactory(onPage)(args as never as EntryArgs);
  expect({ question: await shows(false), page: await shows(true) }).toEqual(expected);
});

async function openReview(policy: InsuranceData) {
  const { state, ...setting } = insuranceSetting(
    { validate_insurance: true },
    { [KID.vault_health_doc_id]: policy, [ANN.vault_health_doc_id]: { ...POLICY, trading_partner_name: "Ann's" } },
  );
  const visit = { id: 30, patient_id: KID.id, practice_id: PRACTICE_ID };
  const doc = { id: 9, role: 'physician', email: 'doc@example.test' };
  const { app } = setting;
  await act(() => app.store.multiDispatchUpdate(state));
  const view = await renderPage(
    // A link can add any mode, also the one in which a patient goes on without insurance.
    { flow: 'visit', page: 'ReviewInsuranceInformationPage', props: { mode: 'verificationFailed' } },
    {
      app,
      state: {
        data: { users: [doc], visits: [visit], session: { currentUserID: 9, masterUserID: 9, visit: { visitID: 30 } } },
      },
    },
  );
  const back = jest.spyOn(view.service, 'navigateBack').mockResolvedValue(undefined);
  const proceed = () => userEvent.press(screen.getByRole('button', { name: 'Continue' }));
  return { ...setting, back, proceed };
}

test('a review of the patient of the visit stores and agrees to nothing, and stays after a refusal', async () => {
  const { app, check, write, agree, back, proceed } = await openReview(POLICY);
  expect(await screen.findByDisplayValue('Acme Health')).toBeVisible();
  check.mockResolvedValueOnce({ validated: false, remaining_third_party_requests: 0 });
  await proceed();
  await waitFor(() =>
    expect(app.toasts).toMatchObject([{ message: expect.stringContaining('(0 attempts remaining)') }]),
  );
  expect(back).not.toHaveBeenCalled();
  expect(screen.getByText('Insurance Information')).toBeVisible();

  await proceed();
  await waitFor(() => expect(back).toHaveBeenCalledTimes(1));
  expect(app.toasts).toEqual([]);
  expect(check.mock.calls).toMatchObject([[{ userID: KID.id }], [{ userID: KID.id }]]);
  expect([...write.mock.calls, ...agree.mock.calls]).toEqual([]);
});

test('without a policy there is nothing to check', async () => {
  const { check, back, proceed } = await openReview({ no_insurance: true });
  await screen.findByLabelText('Insurance Company');
  await proceed();
  await waitFor(() => expect(back).toHaveBeenCalledTimes(1));
  expect(check).not.toHaveBeenCalled();
});

test('a late refusal does not close the form in which the patient corrects the policy', async () => {
  const { state, app, check } = insuranceSetting({ validate_insurance: true }, { [ANN.vault_health_doc_id]: POLICY });
  const answer = createResolvable<Eligibility>();
  check.mockReturnValueOnce(answer);
  await act(() => app.store.multiDispatchUpdate(state));
  await renderPage({ flow: 'requestVisitInsurance', page: 'InsurancePage', props: { mode: 'confirm' } }, { app });
  await screen.findAllByDisplayValue('Acme Health');
  await userEvent.press(screen.getByRole('button', { name: 'Submit' }));
  await waitFor(() => expect(check).toHaveBeenCalledTimes(1));
  await userEvent.press(screen.getByRole('button', { name: 'Edit: Insurance Information' }));
  answer.resolve({ validated: false, remaining_third_party_requests: 2 });
  // Time for the page to act on the answer, if it did.
  await act(() => new Promise((done) => setTimeout(done, 300)));
  expect(screen.getByText("Enter Ann Lane's Insurance Information")).toBeVisible();
  expect(app.toasts).toEqual([]);
});
