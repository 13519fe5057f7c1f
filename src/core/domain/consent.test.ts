/*
 * Builds consents for signing in to a practice, for its own terms and for adding it to an account,
 * then checks their wording. The consents that look up stored terms read them through a small
 * component object backed by a fresh store for each call, so no state passes between tests.
 */
import { DataStore, type StoreOperation } from '#/store/data-store';
import { getAddPracticeTOS, getPracticeSignInTOS, getPracticeTOS } from './consent';

/**
 * The ampersand and quote in the handle would break the link's query or its HTML attribute if they
 * were left unencoded.
 */
const practice = { id: 7, name: 'Mesa Care', handle: 'a&b"', custom_terms: true };

function componentWith(ownTerms?: string) {
  const store = new DataStore();
  const verbiages = ownTerms ? [{ owner_type: 'Practice', owner_id: 7, name: 'custom_tos', value: ownTerms }] : [];
  // The result is not awaited, so the tests, which read at once, rely on the records being in the
  // state when this call returns.
  void store.multiDispatchUpdate({ data: { practices: [practice], verbiages } });
  return { getStore: <Result>(operation: (store: StoreOperation) => Result) => store.storeOperation(operation) };
}

test("a practice's own terms count only when it has switched them on", () => {
  const component = componentWith('<b>Our terms</b>');
  expect(getPracticeTOS(component, { ...practice, custom_terms: false })).toBeUndefined();
  expect(getPracticeTOS(component, practice)?.terms).toBe('<b>Our terms</b>');
  expect(getAddPracticeTOS(component, practice).terms).toBe('<b>Our terms</b>');
});

test("the built-in consent links to the practice's document", () => {
  const { terms, validateMessage } = getAddPracticeTOS(componentWith(), practice);
  // Splitting at quotes isolates the link. A raw quote from the handle would cut it short and put
  // the wrong text in `after`.
  const [before, link = '', after] = terms.split('"');

  expect(before).toBe('I have read and I agree to the Mesa Care <a href=');
  // Reading the parameter undoes one layer of encoding, so the handle must still appear as
  // a%26b%22 inside the document's own address.
  expect(new URL(link).searchParams.get('url')).toMatch(/\/practice-terms\/master\/a%26b%22\/terms\.md\?download$/);
  expect(after).toBe('>Terms of Use</a>. I agree to grant Mesa Care access to my health history.');
  expect(validateMessage).toBe('You must accept the Mesa Care terms of use');
});

test('a practice without name or terms asks for the health history alone', () => {
  expect(getAddPracticeTOS(componentWith(), { id: 7 })).toMatchObject({
    terms: 'I agree to grant this practice access to my health history.',
    validateMessage: 'You must consent to this practice accessing your health history before you can proceed',
  });
});

test('the name is escaped for display and plain for the server', () => {
  const name = '<img src=x> & {USER_EMAIL} !!KEY!!';
  const hostile = { ...practice, name };
  // The last practice has no `custom_terms` and so takes the path that asks for the health history
  // alone.
  const consents = [
    getPracticeSignInTOS(hostile),
    getPracticeTOS(componentWith(), hostile),
    getAddPracticeTOS(componentWith(), hostile),
    getAddPracticeTOS(componentWith(), { id: 7, name }),
  ];
  for (const consent of consents) {
    expect(consent?.terms).toContain('&lt;img src=x&gt; &amp;');
    expect(consent?.terms).not.toMatch(/<img|[{}]|!!/);
    expect(consent?.plainTerms).toContain(name);
    expect(consent?.validateMessage).toContain(name);
  }
});
