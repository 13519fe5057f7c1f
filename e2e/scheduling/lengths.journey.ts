/*
 * Two browser journeys check which duration a booked visit is stored with. In the first a
 * scheduler books for a provider whose own preference is 45 minutes; in the second a patient books
 * a visit type of a partner practice whose practice-wide preference is 30. Both work through the
 * screens and then poll the stored visits, because saving may end only after the last click has
 * returned.
 */
import { requestJSON } from '../../practice/test-switches/request-json';
import { expect, test } from '../harness/journey';
import { agreeAndSubmit, beginRequest, giveReason } from '../steps/request-visit';
import { fillBooking, openScheduling, pickFreeTime } from '../steps/scheduling';
import { shownPage } from '../steps/sign-in';

test('a scheduler books for as long as the provider takes', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    people: {
      ann: {},
      doc: { role: 'physician', preferences: { estimated_duration_in_minutes: 45 } },
      sam: { role: 'scheduler' },
    },
  });
  const { ann, doc, sam } = practice.people;
  const scheduling = await openScheduling(await openPhone(practice, { as: sam }));
  await fillBooking(scheduling, ann, doc);
  await scheduling.getByRole('button', { name: 'Schedule Visit' }).click();
  await expect
    .poll(async () => (await practice.storedVisits()).map((visit) => visit.estimated_duration_in_minutes))
    .toEqual([45]);
});

test("a patient books a partner's visit for as long as the partner's take", async ({ platform, openPhone }) => {
  const partner = await platform.makePractice({
    preferences: { estimated_duration_in_minutes: 30 },
    people: { derma: { role: 'physician' } },
    visitTypes: { moles: { name: 'Mole Check' } },
  });
  const practice = await platform.makePractice({
    preferences: { accessible_practices: [partner.handle] },
    people: { ann: {}, doc: { role: 'physician' } },
  });
  const { ann } = practice.people;
  const consent = { content: 'I agree', practice_id: partner.id, user_id: ann.id };
  // Consent goes straight to the API with Ann's own token, before her phone opens, so the app
  // starts with the partner already among her practices.
  await requestJSON(
    'POST',
    `${platform.origin}/api/v2/current_user/${ann.id}/add_practice`,
    { consent },
    { 'secure-authentication-token': ann.token },
  );

  const page = await openPhone(practice, { as: ann });
  await beginRequest(page, { visitType: 'Mole Check', action: 'Schedule' });
  await giveReason(page);
  const schedule = shownPage(page, 'ScheduleVisitPage');
  await pickFreeTime(schedule);
  await schedule.getByRole('button', { name: 'Continue' }).click();
  await agreeAndSubmit(page);
  // The lookup is in the partner's store, not in that of Ann's own practice: exactly one visit,
  // already scheduled, with the partner's 30 minutes.
  await expect
    .poll(async () => (await partner.storedVisits()).map((visit) => [visit.state, visit.estimated_duration_in_minutes]))
    .toEqual([['scheduled', 30]]);
});
