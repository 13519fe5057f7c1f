/*
 * Follows links that the app hands out and checks that each reaches the intended page of the
 * practice platform. Fixed links are compared by status and heading; a consent's link is first cut
 * out of its HTML and then requested like the others.
 */
import { getPracticeTOS } from '#/core/domain/consent';
import { getTemplateData } from '#/core/verbiage/template-values';
import { http } from '#/phone/network/http';
import { DataStore, type StoreOperation } from '#/store/data-store';
import { usePracticePlatform } from '#/testing/practice-api';
import { settings } from './settings';

const practice = usePracticePlatform();

/**
 * `String` accepts template values of unknown type and a regular expression's group that may be
 * undefined.
 */
const open = (url: unknown) => http.request({ method: 'GET', url: String(url), headers: {}, timeLimit: 5000 });

test.each([
  [settings.websiteURL, 'About this app'],
  [settings.shareURL, 'About this app'],
  [settings.termsURL, 'Terms'],
  [settings.privacyURL, 'Privacy Policy'],
  [settings.cameraHelpURL, 'Allowing camera'],
  [settings.patientMaterialsURL, 'Patient Materials'],
  [settings.referralURL, 'Refer-a-Friend'],
  [getTemplateData().KNOWLEDGEBASE_URL, 'Help'],
  [getTemplateData().TICKET_URL, 'Submit a ticket'],
])("the app's link to %s opens a page", async (url, title) => {
  // The heading is left unclosed, so a title need only begin it.
  expect(await open(url)).toMatchObject({ status: 200, text: expect.stringContaining(`<h1>${title}`) });
});

test("the link in a consent shows that practice's terms, and its name as text", async () => {
  await practice.callSwitch('/practices', { handle: 'bold', name: '<b>Bold</b>' });
  const store = new DataStore();
  const component = {
    getStore: <Result>(operation: (store: StoreOperation) => Result) => store.storeOperation(operation),
  };
  const consent = getPracticeTOS(component, { id: 1, handle: 'bold', custom_terms: true });

  const { text } = await open(/href="([^"]+)"/.exec(consent?.terms ?? '')?.[1]);
  // The practice's name contains markup, which must arrive escaped: `&#60;b&#62;` is shown as
  // `<b>` and makes nothing bold.
  expect(text).toContain('<h1>&#60;b&#62;Bold&#60;/b&#62;: Terms of Use');
  expect((await open(`${settings.documentViewerURL}?url=https://elsewhere.test/`)).status).toBe(404);
});
