import { expect, test } from '../harness/journey';
import { agreeAndSubmit, giveReason } from '../steps/request-visit';
import { shownPage } from '../steps/sign-in';
import { joinCall } from '../steps/video-visit';
import { visitRows, waitingRoom } from '../steps/waiting-room';

test('whoever wants the first available provider appears with all of them, and joins the one who calls', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({
    preferences: { accept_manual_insurance: true, family_accounts: false },
    people: { ann: {}, ivy: { role: 'physician' }, max: { role: 'physician' } },
    visitTypes: {
      general: {
        settings: {
          force_first_available: true,
          billing_require_credit_card: 'as-required',
          insurance_manual_price_cents: 0,
        },
      },
    },
  });
  const { ann, ivy, max } = practice.people;
  await platform.writeDocument(ann.healthDocumentID, {
    insurance: { trading_partner_name: 'Acme Health', policy_number: 'A-1' },
  });
  const [ivys, maxs] = [await openPhone(practice, { as: ivy }), await openPhone(practice, { as: max })];
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(2);

  const page = await openPhone(practice, { as: ann });
  await giveReason(page);
  await expect(shownPage(page, 'VisitConfirmationPage')).toContainText('$0.00');
  await agreeAndSubmit(page);
  for (const phone of [ivys, maxs]) await expect(visitRows(waitingRoom(phone))).toHaveText([/Ann Sample/]);

  await visitRows(waitingRoom(maxs)).getByRole('button', { name: 'Start' }).click();
  await expect(visitRows(waitingRoom(ivys))).toHaveCount(0);
  // The insured pay nothing, so no card is asked for.
  await joinCall(page);
  await expect
    .poll(async () => (await practice.storedVisits()).map((visit) => [visit.state, visit.preferred_physician_id]))
    .toEqual([['active', max.id]]);
});
