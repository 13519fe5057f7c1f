import { act } from '@testing-library/react-native';
import { createRef } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { withVerificationNeed } from '#/core/domain/insurance';
import { SessionEndedError } from '#/core/session-ended-error';
import { createResolvable } from '#/core/utils/promises';
import type { InstanceOf } from '#/framework/component/types';
import type { StorePatch } from '#/store/data-store';
import { renderComponent } from '#/testing/render';
import { InsuranceActions } from './insurance-actions';

interface HostState {
  insuranceMode?: string;
  manualInsuranceAgreement?: string;
  supportedInsuranceAgreement?: string;
  requiresValidatedInsurance?: boolean;
}

const Host = componentFactory(
  'InsuranceHost',
  ({ Parent }) =>
    class InsuranceHost extends Parent {
      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState<HostState>({}) };
      }

      override render() {
        return null;
      }
    },
  { mixins: [InsuranceActions] },
);

const user = { id: 5, email: 'ann@example.test' };
const visit = { id: 30, practice_id: 7, state: 'pending_submission', pricing: { success: true } } as const;
const healthRecord = { id: 'doc', vaultID: 'vault' };
const policy = { trading_partner_id: 3, policy_number: 'A1' };
const inVisit: StorePatch = { data: { users: [user], visits: [visit], session: { visit: { visitID: visit.id } } } };

function setUp() {
  const reference = createRef<InstanceOf<typeof Host>>();
  const { app, store } = renderComponent(<Host ref={reference} />, { state: inVisit });
  const host = reference.current;
  if (!host) throw new Error('The host did not mount');
  const read = jest.spyOn(app.api.zemloxAPI, 'getPHIDocument').mockResolvedValue({});
  const write = jest.spyOn(app.api.zemloxAPI, 'updatePHIDocument').mockResolvedValue({});
  jest.spyOn(app.api.zemloxAPI, 'phiDocumentNeedsLoading').mockReturnValue(false);
  const storedVisit = () => store.selectors.getVisit(store.getState(), visit.id);
  return { host, app, store, api: app.api.ombrixAPI, read, write, storedVisit };
}

beforeEach(() => jest.spyOn(console, 'info').mockImplementation(() => {}));
afterEach(() => jest.restoreAllMocks());

describe('saving', () => {
  const update = { healthRecord, practiceID: 7, userID: 5 };

  test.each([
    [{ no_insurance: true }, 'Bill my insurer', ['I do not have or do not wish to use insurance']],
    [policy, 'Bill my insurer', ['Bill my insurer']],
    [policy, undefined, []],
  ])('%j with the agreement %j records %j and drops the price', async (insuranceData, insuranceAgreement, recorded) => {
    const { host, api, write, storedVisit } = setUp();
    const agree = jest.spyOn(api, 'createTermsAgreement').mockResolvedValue({ name: 'terms' });
    await act(() => host.runAction('updateInsuranceData', { ...update, insuranceData, insuranceAgreement }));

    expect(write.mock.calls).toMatchObject([[expect.anything(), healthRecord, { insurance: insuranceData }, {}]]);
    expect(agree.mock.calls.map(([args]) => args)).toEqual(
      recorded.map((terms) => ({ practiceID: 7, userID: 5, terms })),
    );
    expect(storedVisit()?.pricing).toEqual({});
  });

  test.each([
    ['read', 'Vault closed'],
    ['write', 'Error while trying to save the insurance information: Vault closed'],
  ] as const)('a failed %s is told once and records no agreement', async (step, message) => {
    const setting = setUp();
    const agree = jest.spyOn(setting.api, 'createTermsAgreement');
    setting[step].mockRejectedValue(new Error('Vault closed'));
    const args = { ...update, insuranceData: { no_insurance: true } };
    await act(() => expect(setting.host.runAction('updateInsuranceData', args)).rejects.toThrow());

    expect(setting.app.toasts).toMatchObject([{ type: 'error', message }]);
    expect(agree).not.toHaveBeenCalled();
    expect(setting.storedVisit()?.pricing).toEqual(visit.pricing);
  });

  test("the host's mode picks the agreement, and required insurance can't be declined", () => {
    const { host } = setUp();
    act(() => host.setState({ manualInsuranceAgreement: 'typed', supportedInsuranceAgreement: 'picked' }));
    expect(host.getCurrentModeAgreement()).toBeUndefined();
    expect(host.cleanupInsuranceData({ no_insurance: true })).toEqual({ no_insurance: true });

    act(() => host.setState({ insuranceMode: 'manual' }));
    expect(host.getCurrentModeAgreement()).toBe('typed');
    act(() => host.setState({ insuranceMode: 'supported', requiresValidatedInsurance: true }));
    expect(host.getCurrentModeAgreement()).toBe('picked');
    expect(host.cleanupInsuranceData({ no_insurance: true })).toEqual({ no_insurance: false });
  });
});

test.each([
  ['another number', { policy_number: 'B2' }, true],
  ['another insurer', { trading_partner_id: 4 }, true],
  ['another group', { group_number: 'G-20' }, false],
  ['no insurance', { no_insurance: true }, false],
])('%s needs to be verified anew: %s', (_name, changes, expected) => {
  const saved = withVerificationNeed(policy, { ...policy, ...changes });
  expect('unverified_since' in saved).toBe(expected);
});

describe('eligibility', () => {
  const check = { insuranceData: policy, user, practiceID: 7 };

  test.each([
    [{ validated: true }, false, undefined, true],
    [{ validated: true, invalid: true }, true, undefined, false],
    [{ validated: true, invalid: true }, false, /\(0 attempts remaining\)\. Continue without insurance.*\.$/, false],
    [{ validated: false }, true, /\(0 attempts remaining\)\. Valid insurance is required.*\.$/, false],
    [{ remaining_third_party_requests: 2 }, true, /\(2 attempts remaining\)\. Make sure/, false],
    [{ communication_error: true }, false, /unable to contact .* call \(\d{3}\) \d{3}-\d{4} for/, false],
  ])('the answer %j, required: %j', async (answer, requiresValidatedInsurance, message, isValidated) => {
    const { host, api, store } = setUp();
    jest.spyOn(api, 'eligibilityLookup').mockResolvedValue(answer);
    const outcome = await act(() => host.checkInsuranceEligibilityAction({ ...check, requiresValidatedInsurance }));

    expect(outcome.success).toBe(!message);
    expect(outcome.message).toEqual(message && expect.stringMatching(message));
    expect(store.selectors.getUserInsuranceIsValidatedToday(store.getState(), user)).toBe(isValidated);
  });

  test.each([[{ ...policy, no_insurance: true }], [{ trading_partner_name: 'Typed by hand' }]])(
    '%j passes without a lookup, and does not count as validated',
    async (insuranceData) => {
      const { host, api, store } = setUp();
      const lookup = jest.spyOn(api, 'eligibilityLookup');
      expect(await act(() => host.checkInsuranceEligibilityAction({ ...check, insuranceData }))).toEqual({
        success: true,
      });
      expect(lookup).not.toHaveBeenCalled();
      const stamp = store.selectors.getUser(store.getState(), user)?.insurance_validation_result;
      expect(stamp).toEqual({ validated: false, invalid: false });
    },
  );

  test('a failed lookup is told and leaves the stamp alone', async () => {
    const { host, api, app, store } = setUp();
    jest.spyOn(api, 'eligibilityLookup').mockRejectedValue(new Error('Timed out'));
    await act(() => expect(host.runAction('checkInsuranceEligibility', check)).rejects.toMatchObject({ type: 'API' }));
    expect(app.toasts).toMatchObject([
      { message: 'Error while trying to validate the insurance information: Timed out' },
    ]);
    expect(store.selectors.getUser(store.getState(), user)).toEqual(user);
  });

  test('nobody is told of a check that a sign-out cut short', async () => {
    const { host, api, app } = setUp();
    jest.spyOn(api, 'eligibilityLookup').mockRejectedValue(new SessionEndedError());
    await act(() => expect(host.runAction('checkInsuranceEligibility', check)).rejects.toThrow(SessionEndedError));
    expect(app.toasts).toEqual([]);
  });
});

describe('insurers', () => {
  const partners = (...labels: string[]) => labels.map((label) => ({ id: label, name: label, label }));

  test('overlapping calls each get their own answer, and share equal requests', async () => {
    const { host, api } = setUp();
    const request = jest
      .spyOn(api, 'getTradingPartners')
      .mockImplementation(async (args) =>
        args?.practiceID ? partners('Own') : partners('True Blue', 'Red', 'Bluebell'),
      );
    const lists = await Promise.all(['', 'BLUE', 'red', ''].map((search) => host.loadTradingPartnersAction(7, search)));

    expect(lists).toEqual([partners('Own'), partners('Bluebell', 'True Blue'), partners('Red'), partners('Own')]);
    expect(request).toHaveBeenCalledTimes(2);
  });

  test('a failure gives an empty list, and the next call asks again', async () => {
    const { host, api } = setUp();
    jest
      .spyOn(api, 'getTradingPartners')
      .mockRejectedValueOnce(new Error('Offline'))
      .mockResolvedValue(partners('Own'));
    expect(await host.loadTradingPartnersAction(7)).toEqual([]);
    expect(await host.loadTradingPartnersAction(7)).toEqual(partners('Own'));
  });
});

test('a price that comes late does not take the visit back to its earlier state', async () => {
  const { host, api, store, storedVisit } = setUp();
  const answer = createResolvable();
  jest.spyOn(api, 'getVisitPrice').mockReturnValue(answer.then(() => ({ success: true, total: 20 })));
  await act(async () => {
    const priced = host.getVisitPriceAction(visit, 2, user.id, 9);
    await store.dispatch(store.actions.updateVisits({ id: visit.id, state: 'submitted' }));
    answer.resolve();
    await priced;
  });
  expect(storedVisit()).toMatchObject({ state: 'submitted', pricing: { total: 20 } });
});

test('a price that comes after a change of patient is dropped', async () => {
  const { host, api, store, storedVisit } = setUp();
  const answer = createResolvable();
  jest.spyOn(api, 'getVisitPrice').mockReturnValue(answer.then(() => ({ success: true, total: 20 })));
  await act(async () => {
    const priced = host.getVisitPriceAction(visit, 2, user.id, 9);
    await store.dispatch(store.actions.updateVisits({ id: visit.id, patient_id: 99, pricing: {} }));
    answer.resolve();
    await priced;
  });
  expect(storedVisit()?.pricing).toEqual({});
});
