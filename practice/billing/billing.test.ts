import type { PersonPlan } from '../test-switches/plans';
import { useTestPlatform } from '../test-switches/test-platform';

const platform = useTestPlatform();

const CARD = { name: 'Ann Sample', number: '4242424242424242', expiryMonth: '08', expiryYear: '2099', cvc: '123' };
const PENNILESS = { ...CARD, number: '4000000000000341' };

async function setUp({ state = 'completed' as const, details = {} } = {}) {
  const people = {
    ann: {},
    kid: { guarantor: 'ann' },
    doc: { role: 'physician' },
    lee: { role: 'physician' },
  } satisfies Record<string, PersonPlan>;
  const practice = await platform.switches.makePractice({
    details,
    people,
    visitTypes: { general: { settings: { billing_require_credit_card: 'as-required' } } },
    visits: {
      done: { state, patient: 'kid', provider: 'doc' },
      called: { state: 'pending', patient: 'kid', provider: 'doc' },
    },
  });
  const { ann, kid, doc, lee } = practice.people;
  const ask = async (person: { token: string }, route: string, body?: object) => {
    const answer = await platform.call(person, route, body);
    return answer.status === 200 ? 'done' : String(answer.body.errors ?? answer.body.error);
  };
  const charge = (person = doc, amount: unknown = '25.50') =>
    ask(person, `POST /api/v2/visits/${practice.visits.done.id}/charge`, { visit: { amount, force_price: true } });
  const join = () => ask(ann, `PUT /api/v2/visits/${practice.visits.called.id}/transition/start`);
  const save = (owner: { id: number }, card: object) => ask(ann, `POST /api/v2/users/${owner.id}/cards.json`, card);
  const prefer = (value: string) =>
    ask(ann, `PUT /api/v2/preferences/User:${kid.id}:card_override`, { preference: { value } });
  const readCards = async () => {
    const { body } = await platform.call(ann, `GET /api/v3/current_user/${ann.id}/dependents/${kid.id}`);
    const { attributes } = body.data as { attributes: Record<'card' | 'preferred_card', { last4: string } | null> };
    return [attributes.card?.last4, attributes.preferred_card?.last4];
  };
  return { practice, ann, kid, doc, lee, charge, join, save, prefer, readCards };
}

test('a visit is charged once, by those who may, and never after it was paid', async () => {
  const { practice, ann, lee, charge, save } = await setUp();
  expect(await charge()).toContain('no card on file');
  await save(ann, PENNILESS);
  expect(await charge()).toContain('declined');
  await save(ann, CARD);
  expect([await charge(ann), await charge(lee)]).toEqual(Array(2).fill('You are not allowed to do that.'));
  expect(await charge(undefined, '0.00')).toContain('greater than 0');

  expect((await Promise.all([charge(), charge()])).sort()).toEqual(['The visit has already been paid.', 'done']);
  const visit = (await practice.storedVisits()).find(({ id }) => id === practice.visits.done.id);
  expect(visit).toMatchObject({ state: 'paid', extras: { copay: { price: 25.5 }, has_been_paid: true } });
});

test("nobody gets into the call until the patient's own or the family's card pays", async () => {
  const { ann, kid, join, save, prefer, readCards } = await setUp();
  expect(await join()).toBe('no-card-on-file');
  await save(ann, CARD);
  await save(kid, PENNILESS);
  expect(await readCards()).toEqual(['0341', '4242']);
  await prefer('none');
  expect(await readCards()).toEqual(['0341', undefined]);
  expect(await join()).toBe('preauth-error');
  await prefer('guardian');
  expect(await join()).toBe('done');
});

const LISTED = { trading_partner_id: 1, policy_number: '7304418' };
const CONFIRMED = { insurance_validation_result: { validated: true, invalid: false } };

test.each([
  ['an insured patient', 200, { accept_manual_insurance: true }, { policy_number: '7304418' }, {}],
  ['one whose insurer has confirmed the policy', 200, { accept_supported_insurance: true }, LISTED, CONFIRMED],
  ['one whose insurer has not', 422, { accept_supported_insurance: true }, LISTED, {}],
  ['one whose practice takes no insurance', 422, {}, LISTED, CONFIRMED],
  ['one without insurance', 422, { accept_manual_insurance: true }, { no_insurance: true }, {}],
])(
  'where the insured pay nothing, %s joins without a card: %i',
  async (_who, status, preferences, insurance, extras) => {
    const { people, visits } = await platform.switches.makePractice({
      preferences,
      people: { ann: { extras }, doc: { role: 'physician' } },
      visitTypes: {
        general: { settings: { billing_require_credit_card: 'as-required', insurance_manual_price_cents: 0 } },
      },
      visits: { called: { state: 'pending' } },
    });
    await platform.switches.writeDocument(people.ann.healthDocumentID, { insurance });
    const joined = await platform.call(people.ann, `PUT /api/v2/visits/${visits.called.id}/transition/start`);
    expect(joined.status).toBe(status);
  },
);

test('a practice of the card processor takes its tokens alone, and each once', async () => {
  const { ann, save } = await setUp({ details: { payment_account_processor: 'stripe' } });
  expect(await save(ann, CARD)).toContain('for the card processor alone');
  const form = {
    'card[name]': CARD.name,
    'card[number]': CARD.number,
    'card[exp_month]': 8,
    'card[exp_year]': 2099,
    'card[cvc]': '123',
  };
  const { body: token } = await platform.call(null, 'POST /cards/v1/tokens', form, {
    authorization: 'Bearer local_test_key',
  });
  expect([await save(ann, token), await save(ann, token)]).toEqual(['done', 'The card processor knows no such token.']);
});
