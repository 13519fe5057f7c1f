/*
 * Puts each piece of hostile content into a practice's terms, opens them on the registration page
 * as a signed-in person and presses what invites a press. What came of it is read from the
 * browser's log, its open pages and the requests that reached a small local server.
 */
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, test as journey } from '../harness/journey';
import { shownPage } from '../steps/sign-in';
import { ATTACK_MARK, HOSTILE_CONTENT, HOSTILE_NAME, LEAK_PATH } from './hostile-content';

const OPENING = 'Our own terms';
/** A picture that does load: it proves that a leak would have been seen. */
const CONTROL_PICTURE = `${LEAK_PATH}/control`;
const ANY_PICTURE = /\/leak\/(control|picture)/;

const BIRTHDAY = '1981-05-06';

/** `stranger` is the server that the content sends things to. */
const test = journey.extend<{ stranger: { origin: string; received: string[] } }>({
  // Naming `platform` makes this fixture start after it and end before it. Port 0 lets the system
  // pick a free port, which is known once the server listens.
  stranger: async ({ platform: _ }, use) => {
    const received: string[] = [];
    const server = createServer((request, response) => {
      received.push(request.url ?? '');
      response.end();
    }).listen(0, '127.0.0.1');
    await once(server, 'listening');
    await use({ origin: `http://127.0.0.1:${(server.address() as AddressInfo).port}`, received });
    // `close` alone would let connections that are still open keep the server alive.
    server.close().closeAllConnections();
  },
});

for (const [attack, content] of Object.entries(HOSTILE_CONTENT)) {
  test(`a practice's terms with ${attack} run nothing and give nothing away`, async ({
    platform,
    stranger,
    openPhone,
    provokes,
  }) => {
    // The made-up origin is swapped for the server's real one below, in the control picture and
    // the content alike, as the port differs from run to run.
    const terms = `<div>${OPENING}</div><img src="https://practice.test${CONTROL_PICTURE}">${content}`;
    const practice = await platform.makePractice({
      details: { custom_terms: true },
      verbiages: { custom_tos: terms.replaceAll('https://practice.test', stranger.origin) },
      people: { ann: { first_name: HOSTILE_NAME, dob: BIRTHDAY } },
    });
    const { ann } = practice.people;
    const logged: string[] = [];
    provokes(ANY_PICTURE);

    const page = await openPhone(practice, {
      as: ann,
      link: 'ombrix://navigate?flow=enrollment&page=RegistrationPage',
      // Listens on the whole context, so a message from a second page would count too.
      prepare: async (page) => page.context().on('console', (message) => logged.push(message.text())),
    });
    const frame = shownPage(page, 'RegistrationPage').locator('iframe').last();
    const shown = frame.contentFrame();
    await expect(shown.getByText(OPENING)).toBeVisible();
    for (const bait of await shown.getByText('press', { exact: true }).all()) await bait.click();

    // Until the control picture has arrived, an empty record would prove nothing.
    await expect.poll(() => stranger.received).toContain(CONTROL_PICTURE);
    await expect(shown.getByText(OPENING)).toBeVisible();
    if (attack === 'a name') await expect(shown.getByText(HOSTILE_NAME, { exact: true })).toBeVisible();

    expect(logged.filter((line) => line.includes(ATTACK_MARK))).toEqual([]);
    expect(page.context().pages()).toHaveLength(1);
    expect(stranger.received.filter((address) => !ANY_PICTURE.test(address))).toEqual([]);
    // Both sides are put in lower case, since a browser may change the case of parts of an
    // address.
    const givenAway = [await frame.getAttribute('srcdoc'), ...stranger.received].join().toLowerCase();
    for (const secret of [ann.token, ann.vaultAccessToken]) expect(givenAway).not.toContain(secret.toLowerCase());
    // These two are looked for just in what reached the server, the tokens above also in the
    // frame's own document.
    for (const fact of [ann.email, BIRTHDAY]) expect(stranger.received.join()).not.toContain(fact);
  });
}
