/*
 * Gives a patient and a physician the same very long last name and checks on a small phone that it
 * is neither clipped nor in the way. The provider reads the patient's name in the waiting room and
 * in the opened visit; then the patient must still have the whole Cancel button on screen.
 */
import type { Locator } from '@playwright/test';
import { expect, test } from '../harness/journey';
import { answer } from '../steps/video-visit';
import { openWaitingVisit, waitingRoom } from '../steps/waiting-room';

const SMALL_PHONE = { width: 360, height: 640 };
/**
 * Has no space or hyphen at which a line could break. The variable is spelled like the field so
 * that it can be passed in shorthand.
 */
const last_name = 'Wolfeschlegelsteinhausenbergerdorffmanns';

/**
 * Text can be cut in two ways: by the edge of the screen, which the ratio of 1 rules out, or by
 * its own box. For the latter, a text 200 wide in a box of 160 hides 40 and fails.
 */
async function expectUncut(text: Locator): Promise<void> {
  await expect(text).toBeInViewport({ ratio: 1 });
  const hidden = await text.evaluate((view) => [
    view.scrollWidth - view.clientWidth,
    view.scrollHeight - view.clientHeight,
  ]);
  // Sizes are rounded to whole pixels.
  expect(Math.max(...hidden)).toBeLessThanOrEqual(1);
}

test("on a small phone a patient's long name is read whole, and pushes no control away", async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({
    people: { ann: { first_name: 'Maria-Guadalupe', last_name }, doc: { role: 'physician', last_name } },
    visits: { waiting: { state: 'submitted' } },
  });
  const { ann, doc } = practice.people;

  const provider = await openPhone(practice, { as: doc, viewport: SMALL_PHONE });
  await expectUncut(waitingRoom(provider).getByText(ann.fullName));
  await expectUncut((await openWaitingVisit(provider, ann.fullName)).getByText(ann.fullName));

  const patient = await openPhone(practice, { as: ann, viewport: SMALL_PHONE });
  await answer(patient, 'Your visit has been submitted', 'Okay');
  await expect(patient.getByTestId('waitingBar').getByRole('button', { name: 'Cancel' })).toBeInViewport({ ratio: 1 });
});
