import type { FrameLocator, Page } from '@playwright/test';
import { expect, test } from '../harness/journey';
import { chooseFromMenu, openMenu, pressBrowserBack } from '../steps/navigation';
import { shownPage } from '../steps/sign-in';

const SCENES = '[data-testid^="sceneContainer/"]';

async function expectOnly(app: Page | FrameLocator, name: string): Promise<void> {
  const scenes = app.locator(SCENES);
  const readNames = () => scenes.evaluateAll((all) => all.map(({ dataset }) => dataset.testid?.split('/').at(-1)));
  await expect.poll(readNames).toEqual([name]);
  await expect(scenes).toBeInViewport({ ratio: 0.99 });
}

for (const [device, viewport] of [
  ['a phone', { width: 390, height: 844 }],
  ['a desktop', { width: 1440, height: 1000 }],
] as const) {
  test(`on ${device} the browser's Back closes a dialog, then the menu, then page after page`, async ({
    platform,
    openPhone,
  }) => {
    const practice = await platform.makePractice({
      people: { ann: {}, doc: { role: 'physician' } },
      visits: { booked: { state: 'scheduled' } },
    });
    const page = await openPhone(practice, { as: practice.people.ann, viewport });
    const app = device === 'a phone' ? page : page.frameLocator('iframe.phone');
    await expectOnly(app, 'UpcomingVisitPage');
    await page.reload();
    await chooseFromMenu(app, 'VisitHistoryPage');
    await expectOnly(app, 'VisitHistoryPage');
    await chooseFromMenu(app, 'UpcomingVisitPage');
    await expectOnly(app, 'UpcomingVisitPage');
    await chooseFromMenu(app, 'PersonalInfoPage');
    await expectOnly(app, 'PersonalInfoPage');

    await chooseFromMenu(app, 'logout-door');
    await expect(app.getByRole('alertdialog')).toBeVisible();
    await pressBrowserBack(page);
    await expect(app.getByRole('alertdialog')).toHaveCount(0);

    await openMenu(app);
    await expect(app.getByTestId('sideMenu')).toBeInViewport();
    await pressBrowserBack(page);
    await expect(app.getByTestId('sideMenu')).not.toBeInViewport();
    await expectOnly(app, 'PersonalInfoPage');

    for (const name of ['UpcomingVisitPage', 'VisitHistoryPage']) {
      await pressBrowserBack(page);
      await expectOnly(app, name);
    }
  });

  test(`on ${device} the browser's Back leaves the app from its first page`, async ({ platform, openPhone }) => {
    const page = await openPhone(await platform.makePractice(), { viewport });
    await expectOnly(device === 'a phone' ? page : page.frameLocator('iframe.phone'), 'LoginPage');
    await pressBrowserBack(page);
    await expect(page).toHaveURL('about:blank');
  });
}

test("in a tab of its own, the browser's Back still works after one press too many", async ({
  platform,
  openPhone,
}) => {
  const opener = await openPhone(await platform.makePractice());
  const [page] = await Promise.all([opener.waitForEvent('popup'), opener.evaluate(() => void open('/'))]);
  await expectOnly(page, 'LoginPage');
  await pressBrowserBack(page);
  await page.waitForFunction(() => history.state);

  await page.getByRole('button', { name: "I don't have an account" }).click();
  await expectOnly(page, 'RegistrationPage');
  await pressBrowserBack(page);
  await expectOnly(page, 'LoginPage');
});

test('a double press, or Back during a slide, ends on one usable page', async ({ platform, openPhone }) => {
  const page = await openPhone(await platform.makePractice());
  const register = shownPage(page, 'LoginPage').getByRole('button', { name: "I don't have an account" });

  await register.dblclick();
  await expectOnly(page, 'RegistrationPage');
  await pressBrowserBack(page);
  await expectOnly(page, 'LoginPage');

  // From inside the page, so that the press falls into the slide however slow the machine is.
  await page.evaluate((scenes) => {
    const slides = new MutationObserver(() => {
      if (document.querySelectorAll(scenes).length < 2) return;
      slides.disconnect();
      document.body.dataset.wentBack = 'true';
      history.back();
    });
    slides.observe(document.body, { childList: true, subtree: true });
  }, SCENES);
  await register.click();
  await expect(page.locator('body')).toHaveAttribute('data-went-back', 'true');
  await expectOnly(page, 'LoginPage');

  // A page that was still held for the slide would not show this.
  await page.getByRole('button', { name: 'Sign In' }).click();
  await expect(page.getByLabel('Email Address')).toHaveAttribute('aria-invalid', 'true');
});
