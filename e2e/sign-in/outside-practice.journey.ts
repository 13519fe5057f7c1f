/*
 * Follows people whose account belongs to one practice while the phone or a link points to
 * another. They meet a page with that practice's terms, which they can accept, and so join, or
 * decline, and so stay where they were. The tests read the stored practice ids of the user at the
 * end, because the page alone would not show whether somebody was joined by mistake. The last test
 * covers the opposite case, a session that has to keep its own practice on a phone set to a
 * different one.
 */
import { expect, test } from '../harness/journey';
import { UNREACHABLE } from '../steps/faults';
import { shownPage, signIn } from '../steps/sign-in';

/**
 * The ampersand and angle brackets mean something in HTML. The name must still come out literally
 * in the framed terms, the checkbox's name and the alert.
 */
const NAME = 'Ash & <Oak> Care';

for (const way of ['password', 'link'] as const) {
  test(`somebody from outside the practice signs in by ${way} and joins it by accepting its terms`, async ({
    platform,
    openPhone,
    provokes,
  }) => {
    const home = await platform.makePractice({ people: { ann: {} } });
    const practice = await platform.makePractice({ name: NAME, people: { doc: { role: 'physician' } } });
    const { ann } = home.people;
    provokes(/Failed to load resource.*sign_in/);

    // With a link the token already signs Ann in, so the form for address and password is skipped
    // below.
    const link = way === 'link' ? `ombrix://auth?secureAuthenticationToken=${ann.token}` : undefined;
    const page = await openPhone(practice, { link });
    if (way === 'password') await signIn(page, ann);
    const form = shownPage(page, 'NotBelongToPracticePage');
    const send = () => form.getByRole('button', { name: 'Continue' }).click();
    const terms = form.frameLocator('iframe').getByText(`In signing in to ${NAME}, I agree`);
    // Taken from the frame as the reader sees it. The same text must then be the checkbox's exact
    // name and the content of the consent sent to the server.
    const shownText = await terms.innerText();

    await send();
    await expect(page.getByRole('alert')).toHaveText(`You must accept the ${NAME} terms of use.`);

    await form.getByRole('checkbox', { name: shownText, exact: true }).check();
    // The first attempt with accepted terms loses its connection. Sending again without ticking
    // the box anew shows that the form keeps the consent.
    await practice.failNext('POST /users/sign_in.json', { answer: 'drop' });
    await send();
    await expect(page.getByRole('alert')).toContainText(UNREACHABLE);

    // Listening starts after the failed attempt and before the click, so it catches the request of
    // this press and no earlier one.
    const request = page.waitForRequest(/sign_in\.json/);
    await send();
    expect((await request).postDataJSON().consent).toEqual({ content: shownText, practice_id: practice.id });
    await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();
    // The new practice is added behind the old one; joining does not take Ann out of her home
    // practice.
    expect((await home.storedUsers())[0]?.practice_ids).toEqual([home.id, practice.id]);
  });
}

test('declining the terms returns to the sign-in page and joins nothing', async ({ platform, openPhone, provokes }) => {
  const home = await platform.makePractice({ people: { ann: {} } });
  const page = await openPhone(await platform.makePractice());
  provokes(/401.*sign_in/);

  await signIn(page, home.people.ann);
  await shownPage(page, 'NotBelongToPracticePage').getByRole('button', { name: 'Cancel' }).click();
  await expect(shownPage(page, 'LoginPage').getByLabel('Password')).toBeEmpty();
  expect((await home.storedUsers())[0]?.practice_ids).toEqual([home.id]);
});

test('whoever declines to join the practice of a link is asked no more, and signs in at home', async ({
  platform,
  openPhone,
  provokes,
}) => {
  const home = await platform.makePractice({ people: { ann: {} } });
  const other = await platform.makePractice({ name: NAME });
  // The phone is set to Ann's own practice, and it is the link that brings in the other one.
  const page = await openPhone(home, { link: `ombrix://launch?practice=${other.handle}` });
  provokes(/401.*sign_in/);

  await signIn(page, home.people.ann);
  await shownPage(page, 'NotBelongToPracticePage').getByRole('button', { name: 'Cancel' }).click();
  // The page comes back with what was typed there.
  await expect(shownPage(page, 'LoginPage').getByLabel('Email Address')).toHaveValue(home.people.ann.email);
  // The same sign-in now leads past the terms, so declining must have dropped the practice of the
  // link and not just closed the page.
  await signIn(page, home.people.ann);
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();
  expect((await home.storedUsers())[0]?.practice_ids).toEqual([home.id]);
});

test('a session goes on in its own practice, also on a phone that is set to another', async ({
  platform,
  openPhone,
}) => {
  const home = await platform.makePractice({ people: { ann: {}, doc: { role: 'physician' } } });
  const page = await openPhone(await platform.makePractice(), { link: `ombrix://launch?practice=${home.handle}` });
  await signIn(page, home.people.doc);
  await expect(shownPage(page, 'WaitingRoomPage')).toBeVisible();
  // The provider belongs to the link's practice and not to the one the phone was set to. A reload
  // that fell back to the latter would not end in the waiting room.
  await page.reload();
  await expect(shownPage(page, 'WaitingRoomPage')).toBeVisible();
});
