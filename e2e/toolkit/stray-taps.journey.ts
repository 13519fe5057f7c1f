/*
 * Checks what happens to a page or a question in the instant it is added to the document. Both
 * tests start a `MutationObserver` in the browser before the press that opens something, and wait
 * for its promise only afterwards. The observer acts within the same change that brings the
 * element, sooner than a Playwright click could.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../harness/journey';
import { upcomingVisit } from '../steps/appointments';
import { openMenu } from '../steps/navigation';
import { shownPage } from '../steps/sign-in';

/** Taps the spot where the button will be at the very moment when it appears, as the end of a double tap does. */
async function tapAsItAppears(page: Page, testID: string, opening: () => Promise<void>): Promise<void> {
  // Not awaited here: the promise settles only once the button is there, and `opening` has yet to
  // run. Awaiting it now would hang, and starting it after `opening` could miss the change.
  const tap = page.evaluate((id) => {
    return new Promise<void>((resolve) => {
      const observer = new MutationObserver(() => {
        const box = document.querySelector(`[data-testid="${id}"]`)?.getBoundingClientRect();
        if (!box) return;
        // Stops watching before the events go out, since they may change the page and would set
        // off a second tap.
        observer.disconnect();
        // The events go to whatever lies on top at the middle of the button, as those of a finger
        // would. A button at x 100 that is 80 wide is tapped at 140, and a layer above it takes
        // the tap.
        const target = document.elementFromPoint(box.x + box.width / 2, box.y + box.height / 2);
        for (const type of ['mousedown', 'mouseup', 'click']) {
          target?.dispatchEvent(new MouseEvent(type, { bubbles: true, cancelable: true, button: 0 }));
        }
        resolve();
      });
      observer.observe(document.body, { childList: true, subtree: true });
    });
  }, testID);
  await opening();
  await tap;
}

test('a page that has yet to slide in is scrolled to by nothing', async ({ platform, openPhone }) => {
  const page = await openPhone(await platform.makePractice());
  const place = page.evaluate(
    () =>
      new Promise<number>((resolve) => {
        const observer = new MutationObserver(() => {
          const button = document.querySelector('[data-testid$="/RegistrationPage"] [role="button"]');
          if (!button) return;
          observer.disconnect();
          button.scrollIntoView();
          // Measured right after the scroll and in the same callback, so no later movement of the
          // page can blur the result.
          resolve(button.getBoundingClientRect().x);
        });
        observer.observe(document.body, { childList: true, subtree: true });
      }),
  );
  await page.getByRole('button', { name: "I don't have an account" }).click();
  expect(await place).toBeGreaterThanOrEqual(390);
});

test('the second tap of a double tap answers no question', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    people: { ann: {}, doc: { role: 'physician' } },
    visits: { booked: { state: 'scheduled' } },
  });
  const page = await openPhone(practice, { as: practice.people.ann });
  const question = page.getByRole('alertdialog');

  await tapAsItAppears(page, 'confirmModalConfirm', () =>
    upcomingVisit(page).getByRole('button', { name: 'Cancel' }).click(),
  );
  // The question is still there to be answered, so the stray tap on its confirm button has neither
  // confirmed nor closed it.
  await question.getByRole('button', { name: 'No' }).click();
  await expect(question).toBeHidden();
  expect(await practice.storedVisits()).toMatchObject([{ state: 'scheduled' }]);

  await openMenu(page);
  await tapAsItAppears(page, 'confirmModalConfirm', () => page.getByRole('button', { name: 'Logout' }).click());
  await question.getByRole('button', { name: 'Yes' }).click();
  await expect(shownPage(page, 'LoginPage')).toBeVisible();
});
