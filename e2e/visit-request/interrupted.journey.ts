import { expect, test } from '../harness/journey';
import { FAILED_REQUEST } from '../steps/faults';
import { beginRequest, REASON_QUESTION } from '../steps/request-visit';
import { shownPage, signIn } from '../steps/sign-in';
import { attachPicture, makeClinic, RASH, theOnlyVisit } from './clinic';

for (const end of ['the phone ends the app', 'the session expires'] as const) {
  test(`what a patient has typed is there again after ${end}`, async ({ platform, openPhone, provokes }) => {
    provokes(FAILED_REQUEST);
    const practice = await makeClinic(platform);
    const { ann } = practice.people;
    const page = await openPhone(practice, { as: ann });
    await beginRequest(page, { visitType: 'Skin Concern' });
    const details = shownPage(page, 'VisitDetailsPage');
    await details.getByLabel(REASON_QUESTION).fill(RASH);
    await details.getByLabel('Since when?').fill('03/04/2021');

    if (end === 'the session expires') {
      await platform.endSessions(ann);
      await attachPicture(page);
      await signIn(page, ann);
    } else {
      const { health_doc_id } = await theOnlyVisit(practice, 'unsubmitted');
      const readReason = async () => (await platform.readDocument(health_doc_id)).document;
      await expect.poll(readReason, { timeout: 20_000 }).toMatchObject({ reason: { response: RASH } });
      await page.reload();
    }
    await expect(details.getByLabel(REASON_QUESTION)).toHaveValue(RASH);
    await expect(details.getByLabel('Since when?')).toHaveValue('03/04/2021');
  });
}
