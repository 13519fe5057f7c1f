/*
 * Drives the demo pages of the app, and through them the components they show: menus, lists, form
 * fields, dialogs and rich text. Each test makes a practice of its own and opens a phone at a demo
 * link, then moves on with `chooseDemo`, the page's global `demo` object or the buttons over the
 * demo. The captions of those buttons change with the options, so a press may depend on the one
 * before it.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../harness/journey';
import { chooseDemo, type DemoHandle, demoLink } from '../steps/demo';
import { shownPage } from '../steps/sign-in';

/**
 * For the type checker alone. The object lives in the app's page, so it can be used just in code
 * that Playwright runs there.
 */
declare const demo: DemoHandle;

/**
 * Without `exact` the name would match any part of a caption, whatever its case.
 */
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
/**
 * `evaluate` waits for the promise and sends its result back to the test; the empty `then` leaves
 * nothing to send.
 */
const next = (page: Page) => page.evaluate(() => demo.navigateNext().then(() => {}));

test('every demo opens without trouble, also for nobody', async ({ platform, openPhone }) => {
  test.slow();
  const page = await openPhone(await platform.makePractice({}), { link: demoLink('ColorDemoPage') });
  await expect(page.getByText('Name: MAIN_COLOR', { exact: true })).toBeVisible();
  await next(page);
  await expect(page.getByRole('switch', { name: 'Small Switch' })).toBeVisible();
  await next(page);
  await expect(page.getByText('Code: E7FF')).toBeVisible();
  await next(page);

  await page.getByRole('combobox', { name: 'Component to Demo' }).click();
  await expect(page.getByRole('option', { name: 'AudioMeter' })).toBeVisible();
  // `allInnerTexts` does not wait. Without the visible option above, the list could be empty and
  // the loop below would check nothing.
  const names = await page.getByRole('option').allInnerTexts();
  await page.getByRole('option').last().click();
  for (const name of names) {
    await chooseDemo(page, name);
    // The name goes into the message of a failure, which would not tell otherwise at which turn of
    // the loop it came.
    await expect(page.getByTestId('demoArea').locator('> *').first(), name).toBeVisible();
    await expect(page.getByText(/sends nothing to the server|loadInsuranceData/), name).toHaveCount(0);
  }

  await next(page);
  await expect(shownPage(page, 'ComponentDemoPage')).toBeVisible();
});

test('nothing that is pressed in the demo reaches the account of whoever is signed in', async ({
  platform,
  openPhone,
}) => {
  test.slow();
  const practice = await platform.makePractice({ people: { doc: { role: 'physician' } } });
  const page = await openPhone(practice, {
    as: practice.people.doc,
    link: demoLink('MiscDemoPage', { component: 'AvailabilitySwitch' }),
    permissions: ['camera', 'microphone'],
  });
  const toggle = page.getByRole('switch').first();
  await expect(toggle).toBeChecked();
  // The app around the demo brings itself up to date as it starts.
  const isUpToDate = async () => (await practice.requests()).some(({ path }) => path === '/api/v2/visits');
  await expect.poll(isUpToDate).toBe(true);
  // The recording starts after the app's own call for the visits, which the pattern below would
  // catch as well.
  const requests: string[] = [];
  page.on('request', (request) => {
    if (/availab|visit|attendee|membership/.test(request.url())) requests.push(request.url());
  });

  await toggle.click();
  await expect(toggle).not.toBeChecked();

  await chooseDemo(page, 'Modal');
  // Looks inside one box, so that a button with a like caption in another box is not taken for it.
  const inBox = (box: string, name: string) =>
    page.getByTestId(`modalBox/${box}`).getByRole('button', { name }).click();
  await inBox('attendeeReady', 'Decline');
  await expect(page.getByText('The demo sends nothing to the server')).toBeVisible();
  await inBox('visitConfirm', 'Confirm');
  await inBox('visitAlert', 'Start');
  await inBox('attendeeWaiting', 'Back to Waiting Room');
  await inBox('ended', 'Leave Visit');
  await expect(page.getByTestId('modalBox/ended')).toBeEmpty();

  await expect(shownPage(page, 'MiscDemoPage')).toBeVisible();
  expect(requests).toEqual([]);
});

test('in debug mode the chosen demo and its options outlive the page', async ({ platform, openPhone }) => {
  const link = 'ombrix://debug?flow=demo&page=MiscDemoPage';
  const page = await openPhone(await platform.makePractice({}), { link });
  await chooseDemo(page, 'PagerBar');
  await press(page, 'Hide Icons');
  await page.evaluate("demo.navigateTo({ flow: 'demo', page: 'IconDemoPage' })");
  // The first page must be gone before the walk goes on, or its own button would satisfy the last
  // check.
  await expect(page.getByTestId('demoArea')).toHaveCount(0);
  await next(page);
  await expect(page.getByRole('button', { name: 'Show Icons' })).toBeVisible();
});

test('the buttons over a demo change what it shows', async ({ platform, openPhone }) => {
  const page = await openPhone(await platform.makePractice({}), {
    link: demoLink('MiscDemoPage', { component: 'InsuranceForm' }),
  });
  const declined = page.getByRole('checkbox', { name: /wish to use insurance/ });
  await expect(page.getByLabel('Insurance Company')).toHaveValue('Acme Health');
  await press(page, 'Show "No Insurance"');
  await expect(declined).toBeVisible();
  await press(page, 'Turn View Only On');
  // Here View Only hides the box while "No Insurance" is still on. At the second such check View
  // Only is off and the option is off too, so each of the two is seen to hide it alone.
  await expect(declined).toHaveCount(0);
  await press(page, 'Turn View Only Off');
  await press(page, 'Hide "No Insurance"');
  await expect(declined).toHaveCount(0);

  await chooseDemo(page, 'PersonalInfoForm');
  await press(page, 'Columns: 6');
  await expect(page.getByRole('button', { name: 'Columns: 1' })).toBeVisible();

  await chooseDemo(page, 'Pager');
  // Each press finds its button by the caption that the one before has left, so the loop also
  // checks the order of the directions.
  for (const side of ['east', 'south', 'west', 'north']) await press(page, `Change Direction to "${side}"`);
  await press(page, 'Hide Icons');
  await chooseDemo(page, 'ButtonBar');
  // The demos share their options.
  await expect(page.getByRole('button', { name: 'Show Icons' })).toBeVisible();
});

test('every kind of field stands in the demo, and what it holds can be dumped', async ({ platform, openPhone }) => {
  const page = await openPhone(await platform.makePractice({}), { link: demoLink('FieldDemoPage') });
  await expect(page.getByRole('switch', { name: 'Small Switch' })).toBeVisible();
  expect(await page.evaluate('Object.keys(demoFields).length')).toBeGreaterThanOrEqual(40);
  for (const role of ['checkbox', 'switch', 'radio'] as const) {
    // `all()` lists at once what is there, hence the wait for a switch above. An enabled box or
    // switch that starts on would be turned off by its click, and fail. A radio button is checked
    // right after its own click, since the next of its group takes the choice away; the last one
    // clicked keeps it, as `Option 3` does in the dump.
    for (const control of await page.getByRole(role, { disabled: false }).all()) {
      await control.click();
      await expect(control).toBeChecked();
    }
  }

  // The wait begins before the press, or the message could go by unheard.
  const dumped = page.waitForEvent('console', (message) => message.text().startsWith('Form data'));
  await press(page, 'Dump values');
  // The first argument of the logged message is its text, the second the object with the values,
  // which `jsonValue` copies out of the browser.
  const values = await (await dumped).args()[1]?.jsonValue();
  expect(values).toMatchObject({ 'CheckBoxField-default': true, 'GroupRadioButtonField-default': 'Option 3' });
});

test('suggestions come also after a right click, whose menu has swallowed the release', async ({
  platform,
  openPhone,
}) => {
  const page = await openPhone(await platform.makePractice({}), { link: demoLink('FieldDemoPage') });
  const input = page.getByRole('textbox', { name: 'This is a AutoCompleteField' });
  await input.fill('test');
  await expect(page.getByRole('option')).toHaveCount(4);
  await input.hover();
  // The button goes down and is not let go, so the page hears of a press without its release.
  await page.mouse.down({ button: 'right' });
  await input.fill('test2');
  // An array asks for exactly as many rows as it has entries: the four for `test` must have given
  // way to one.
  await expect(page.getByRole('option')).toHaveText(['test2']);
});

test('a floating menu opens under its button, and closes on a choice or a press outside', async ({
  platform,
  openPhone,
}) => {
  const page = await openPhone(await platform.makePractice({}), {
    link: demoLink('MiscDemoPage', { component: 'PopupMenu' }),
  });
  // Another menu stands before it in the page, so a count of 0 means that no second menu is left.
  const floating = page.getByRole('menu').nth(1);
  await press(page, 'Open Menu');
  await floating.getByRole('menuitem', { name: 'Send a message' }).click();
  await expect(floating).toHaveCount(0);

  await press(page, 'Open Menu');
  await expect(floating).toBeVisible();
  // It takes no touch for a moment, lest a double tap close it again.
  await expect(page.getByTestId('modalTouchPause')).toHaveCount(0);
  // A click by position does not wait for an element to be uncovered; it goes to whatever lies on
  // top at that point.
  await page.mouse.click(350, 800);
  await expect(floating).toHaveCount(0);
  // A menu that was closed from outside must still open at the next press.
  await press(page, 'Open Menu');
  await expect(floating).toBeVisible();
});

test('a grouped list scrolls to its last row', async ({ platform, openPhone }) => {
  const page = await openPhone(await platform.makePractice({}), {
    link: demoLink('MiscDemoPage', { component: 'List' }),
  });
  // The wheel turns what lies under the pointer, so the pointer has to be over the list first.
  await page.getByText('Ben Abbott').hover();
  // One turn of the wheel may not reach the end. The short limit inside lets the next turn follow
  // soon, where the usual wait would hold up each try.
  await expect(async () => {
    await page.mouse.wheel(0, 5000);
    await expect(page.getByText('Uri Hale')).toBeInViewport({ timeout: 100 });
  }).toPass({ intervals: [50] });
});

test('bold words and links in rich text are as large as the words around them', async ({ platform, openPhone }) => {
  const page = await openPhone(await platform.makePractice({}), {
    link: demoLink('MiscDemoPage', { component: 'VerbiageDemo' }),
  });
  const consent = page.locator('iframe').first().contentFrame();
  // The paragraph's own size is the measure, so the test holds whatever size the app chooses for
  // its text.
  const size = await consent.locator('p').evaluate((paragraph) => getComputedStyle(paragraph).fontSize);
  for (const tag of ['b', 'a']) await expect(consent.locator(tag)).toHaveCSS('font-size', size);
});

test('the template field pads a short part, and lets a separator be deleted', async ({ platform, openPhone }) => {
  const page = await openPhone(await platform.makePractice({}), {
    link: demoLink('MiscDemoPage', { component: 'FieldFormatters' }),
  });
  const input = page.getByLabel('Test Field');
  // Typed key by key, as the field formats while one types. The leading slash leaves nothing
  // behind, and the second one ends the part, so that `7` becomes `07/`.
  await input.pressSequentially('/7/');
  await expect(input).toHaveValue('07/');
  // Backspace takes the slash away, and the field must not put it back behind the two digits.
  await input.press('Backspace');
  await expect(input).toHaveValue('07');
  // After `07` come `04` and `2020`, with the slashes set by the field. The last `99` finds no
  // room and is dropped.
  await input.pressSequentially('04202099');
  await expect(input).toHaveValue('07/04/2020');
});
