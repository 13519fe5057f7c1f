/*
 * Checks how a version-3 document, with its resources and references, becomes flat store
 * collections. Most tests call mutateFastJSONResponse directly, while two go through the mutators
 * built on it. Together they cover filing, embedding, shared and circular references, and the
 * errors for broken documents.
 */
import { cloneDeep } from '#/core/utils/records';
import { mutateFastJSONResponse, type Resource, type ResourceDocument } from './resource-document';
import { mutateUserResponse, mutateVisitTypeMembershipsResponse } from './resource-mutators';

/**
 * The outer id is a string and the one in the attributes a number. Records are made from the
 * attributes, so expected ids are numbers, while references match by the text of type and id.
 */
function resource(
  type: string,
  id: number,
  fields: object = {},
  related: Record<string, Resource | Resource[]> = {},
): Resource {
  const relationships = Object.fromEntries(Object.entries(related).map(([name, data]) => [name, { data }]));
  return { type, id: String(id), attributes: { id, ...fields }, relationships };
}

test('files a user and what it includes', () => {
  const preference = { owner_type: 'User', owner_id: 1, name: 'locale', value: 'ru_RU' };
  // The preference stands here twice, and the result must hold it once.
  const patient = {
    role: 'patient',
    vault_vault_id: 'v',
    vault_health_doc_id: 'd',
    preferences: [preference, preference],
  };
  // The cards are referred to as 8, 5 but included as 5, 8; the record must follow the references.
  const document = {
    data: resource('current_user', 1, patient, {
      pharmacy: { type: 'pharmacy', id: 5 },
      cards: [
        { type: 'card', id: 8 },
        { type: 'card', id: 5 },
      ],
      provider: { type: 'practice_provider', id: 2 },
    }),
    included: [
      resource('card', 5),
      resource('card', 8),
      resource('pharmacy', 5, { name: 'Corner' }),
      resource('practice_provider', 2, { role: 'physician', available_last_confirmed_at: '2030-01-01' }),
    ],
  };
  // The clone serves to show at the end that the document was not changed.
  const sent = cloneDeep(document);
  const { data, current_user } = mutateUserResponse(document);

  // The provider is absent from the user's own fields because it is filed among the users, whereas
  // a card has no collection and stays embedded.
  expect(current_user).toEqual({ id: 1, ...patient, pharmacy_id: 5, cards: [{ id: 8 }, { id: 5 }] });
  expect(data.users[1]).toMatchObject({ id: 2, pharmacy_id: null, is_available: true, is_scheduling_available: false });
  expect(data.pharmacies).toEqual([{ id: 5, name: 'Corner' }]);
  expect(data.preferences).toEqual([preference]);
  expect(data.phi).toEqual([{ id: 'd', vaultID: 'v' }]);
  expect(document).toEqual(sent);
});

test('an answer without data keeps its totals', () => {
  // A total_in_set of 0 must survive as a number and not pass for a missing one.
  expect(mutateVisitTypeMembershipsResponse({ meta: { total: 7, total_in_set: 0 } })).toMatchObject({
    data: { visit_type_memberships: [] },
    meta: { total_visit_type_memberships: 7, total_visit_type_memberships_in_set: 0 },
  });
});

// The type 'constructor' would be found on a plain object used as a table, so it proves that the
// lookup knows only its own entries.
test.each<[ResourceDocument['data'], string]>([
  [resource('visit', 1), 'Unknown model type: visit'],
  [resource('constructor', 1), 'Unknown model type: constructor'],
  [[null], 'Model is undefined'],
  [
    { ...resource('user', 1), relationships: { cards: { data: [null] } } },
    `Invalid 'cards' relationship specified on model: model ({"id":"1","type":"user"}), relationship(null)`,
  ],
  [resource('user', 1, {}, { card: { type: 'card', id: 2 } }), `'card' relationship specified on model but not found`],
])('refuses a broken document (%#)', (data, message) => {
  expect(() => mutateFastJSONResponse({ data })).toThrow(message);
});

test('a resource that two records share is whole in both', () => {
  // The second visit type reaches a form that has already been filed, and it must still get the
  // nested field.
  const intake_form = { type: 'intake_form', id: 1 };
  const flat = mutateFastJSONResponse({
    data: [1, 2].map((id) => resource('visit_type', id, {}, { intake_form })),
    included: [
      resource('intake_form', 1, {}, { fields: [{ type: 'dynamic_form_field', id: 9 }] }),
      resource('dynamic_form_field', 9),
    ],
  });
  expect(flat?.data.visit_types).toEqual([1, 2].map((id) => ({ id, intake_form: { id: 1, fields: [{ id: 9 }] } })));
});

test('resources that all include each other give records that can be written out', () => {
  const others = Array.from({ length: 30 }, (_, id) => ({ type: 'visit_type', id }));
  // Each of the 30 resources refers to all of them, itself included, so there are circles of every
  // length.
  const included = others.map(({ id }) => resource('visit_type', id, {}, { others }));
  const visitTypes = mutateFastJSONResponse({ data: included[0], included })?.data.visit_types;

  expect(visitTypes).toHaveLength(30);
  // A circle would make JSON.stringify throw, and unchecked repetition would pass the bound.
  expect(JSON.stringify(visitTypes).length).toBeLessThan(10_000_000);
});
