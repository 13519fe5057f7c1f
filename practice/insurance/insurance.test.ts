/*
 * Exercises the insurance routes through a test platform: one test follows the count of failed
 * checks, the other the answers that must leave it alone. Each makes its own practice, so the
 * count starts afresh.
 */
import { useTestPlatform } from '../test-switches/test-platform';

const platform = useTestPlatform();

test("a patient's coverage is checked for that patient alone, and three times in vain at most", async () => {
  const { id, people } = await platform.switches.makePractice({ people: { ann: {}, bob: {} } });
  const check = (policy_number: string, asker = people.ann) =>
    platform.call(asker, 'POST /api/v2/insurance_validations', {
      insurance: { trading_partner_id: 1, policy_number },
      patient_id: people.ann.id,
      practice_id: id,
    });

  // Bob is refused before the count is touched, so the answers below still start from three.
  expect((await check('A1', people.bob)).status).toBe(403);
  const answers: unknown[] = [];
  // The second entry succeeds and restores the count to three. The empty number fails like one
  // with a leading zero. The last `A1` would be covered, but no check is left by then.
  for (const policy of ['01', 'A1', '01', '', '01', 'A1']) {
    const { body } = await check(policy);
    answers.push([body.validated, body.remaining_third_party_requests]);
  }
  expect(answers.join(' ')).toBe('false,2 true,3 false,2 false,1 false,0 false,0');
});

test('an insurer that is not named or not reached uses up no check', async () => {
  const { id, people } = await platform.switches.makePractice({ people: { ann: {} } });
  const { body } = await platform.call<{ trading_partners: { id: number; name: string }[] }>(
    people.ann,
    'GET /api/v2/trading_partners',
  );
  const silent = body.trading_partners.find(({ name }) => name === 'Quiet Shore Health');
  const check = async (trading_partner_id?: number) => {
    const insurance = { trading_partner_id, policy_number: 'A1' };
    const request = { insurance, patient_id: people.ann.id, practice_id: id };
    return (await platform.call(people.ann, 'POST /api/v2/insurance_validations', request)).body;
  };
  expect(await check(silent?.id)).toMatchObject({ communication_error: true, remaining_third_party_requests: 3 });
  // Without an id no insurer matches, so the count stays at three.
  expect(await check()).toMatchObject({ validated: false, remaining_third_party_requests: 3 });
});
