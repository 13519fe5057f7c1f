/*
 * Exercises the prescription routes over a test platform, from choosing a drug to sending the
 * order. Each test calls openVisit for a practice of its own with two patients, a physician, a
 * scheduler and one active visit, and then uses the helpers it returns. The tests follow the
 * statuses a prescription passes through and the codes of the refusals: 403 for the wrong person,
 * 404 for the wrong path and 422 for bad input or an order already sent.
 */
import { CLOSED_PHARMACY, NEIGHBOURHOOD_PHARMACY } from '../pharmacies/directory';
import { useTestPlatform } from '../test-switches/test-platform';
import type { Drug } from './drugs';
import type { Prescription } from './prescriptions';

const platform = useTestPlatform();

async function openVisit() {
  const { id, people, visits } = await platform.switches.makePractice({
    people: { ann: {}, bob: {}, doc: { role: 'physician' }, clerk: { role: 'scheduler' } },
    visits: { held: { state: 'active', patient: 'ann' } },
  });
  const { ann, doc } = people;
  // The visit is always Ann's, so passing another patient makes a path that contradicts it.
  const path = (patient = ann) =>
    `/api/v2/practices/${id}/patients/${patient.id}/visits/${visits.held.id}/prescriptions`;
  const { body: drug } = await platform.call<Drug>(doc, 'POST /api/v2/dose_spot/medication_select.json', {
    medication: 'Ibuprofen tablet',
    strength: '600 mg',
  });
  // The drug's own fields come first, which gives the order the identifiers that the server looks
  // it up by. Numbers are sent both as numbers and as text, and both are accepted.
  const order = {
    ...drug,
    dispense: 20,
    dispense_unit_id: '26',
    refills: '0',
    instructions: 'Use 1 Tablet.',
    pharmacy_id: NEIGHBOURHOOD_PHARMACY.pharmacy_id,
  };
  const write = async (fields: object = {}, person = doc) => {
    const route = `POST ${path()}`;
    // The given fields come last and so replace those of the order.
    const body = { prescriptions: [{ medication: { ...order, ...fields } }] };
    const answer = await platform.call<{ entered_dosespot_prescription_ids: number[] }>(person, route, body);
    // A refusal has no list of ids, and then the id is undefined.
    return { status: answer.status, id: answer.body.entered_dosespot_prescription_ids?.[0] };
  };
  const list = async () =>
    (await platform.call<{ prescriptions: Prescription[] }>(doc, `GET ${path()}`)).body.prescriptions;
  const change = async (action: string, body: object) =>
    (await platform.call(doc, `POST ${path()}/${action}`, body)).status;
  return { people, path, order, write, list, change };
}

test("only the practice's providers prescribe, for the visit's own patient and with a pharmacy", async () => {
  const { people, path, write } = await openVisit();
  // Ann may read this visit, so it is her role that stops her. The clerk is on the staff but is no
  // physician.
  expect((await write({}, people.ann)).status).toBe(403);
  expect((await write({}, people.clerk)).status).toBe(403);
  expect((await write({ pharmacy_id: undefined })).status).toBe(422);
  expect((await write({ lexi_gen_product_id: 1 })).status).toBe(422);
  expect((await write({ dispense: 0 })).status).toBe(422);
  expect((await write()).status).toBe(200);
  // Bob is a patient of the same practice, but the visit is not his.
  expect((await platform.call(people.doc, `GET ${path(people.bob)}`)).status).toBe(404);
});

test('what has been sent can be neither changed, deleted nor sent again; a closed pharmacy takes nothing', async () => {
  const { order, write, list, change } = await openVisit();
  const { id } = await write();
  const { id: lost } = await write({ pharmacy_id: CLOSED_PHARMACY.pharmacy_id });
  const { lexi_gen_product_id } = order;
  // The next product id belongs to the 800 mg tablet, while the order still says 600 mg. The list
  // below shows 800 mg, because the id decides and the strength sent along is ignored.
  const changed = { prescription: { ...order, id, dispense: '2.5', lexi_gen_product_id: lexi_gen_product_id + 1 } };
  expect(await change('save_prescription', changed)).toBe(200);
  expect(await list()).toMatchObject([
    { id, status: 'Edited', drug_name: 'Ibuprofen tablet', strength: '800 mg', quantity: 2.5 },
    { id: lost, status: 'Entered', dispense_unit: 'Tablet(s)' },
  ]);

  // Sending succeeds as a request even when a pharmacy takes nothing. That failure shows only in
  // the prescription's status.
  expect(await change('send_prescriptions', { dosespot_prescription_ids: [id, lost] })).toBe(200);
  expect(await list()).toMatchObject([{ status: 'eRxSent' }, { status: 'Error' }]);
  expect(await change('save_prescription', changed)).toBe(422);
  expect(await change('delete_prescription', { prescription_id: id })).toBe(422);
  expect(await change('send_prescriptions', { dosespot_prescription_ids: [id] })).toBe(422);
});

test('an empty search finds nothing, and favourites are each provider’s own', async () => {
  const { people } = await openVisit();
  const ask = async (person: { token: string }, route: string, body: object) =>
    (await platform.call<unknown>(person, `POST /api/v2/dose_spot/${route}.json`, body)).body;
  expect(await ask(people.doc, 'medication_quick_search', { term: 'ibu' })).toEqual([{ name: 'Ibuprofen tablet' }]);
  expect(await ask(people.doc, 'medication_quick_search', { term: '' })).toEqual([]);

  // A second practice on the same platform brings another physician, who must not see the first
  // one's favourites.
  const { people: others } = await openVisit();
  await ask(people.doc, 'save_to_favorites', { name: 'Ibuprofen tablet', dose: '0.5' });
  expect(await ask(people.doc, 'favorites_quick_search', { term: '' })).toMatchObject([{ dose: '0.5' }]);
  expect(await ask(others.doc, 'favorites_quick_search', { term: '' })).toEqual([]);
});
