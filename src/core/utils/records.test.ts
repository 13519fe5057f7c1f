/*
 * Checks reading, writing, merging and flattening of nested records, with attention to falsy
 * values, prototype keys and inputs that must stay unchanged.
 */
import { cloneDeep, extend, extendDeep, extendWith, flattenObject, get, noe, set } from './records';

test.each([
  ['chart.0.value', 'pain'],
  ['count', 0],
  ['chart.1.value', 'default'],
  ['title.length', 'default'],
  ['nothing', 'default'],
  ['constructor.name', 'default'],
])('get %s gives %p', (path, expected) => {
  // The 0 must come back as it is, while null gives the default. A text has no members to step
  // into, so `title.length` gives the default too.
  const source = { chart: [{ value: 'pain' }], count: 0, title: 'text', nothing: null };
  expect(get<unknown>(source, path, 'default')).toBe(expected);
});

test('noe knows what is empty', () => {
  expect([null, undefined, '', [], {}].filter((value) => !noe('filled', value))).toEqual([]);
  // Dates, errors and functions have no keys of their own, yet they are not records and so don't
  // count as empty.
  expect([0, false, ' ', [''], new Date(), new Error(), () => {}].filter((value) => noe(value))).toEqual([]);
});

test('set makes the records on the way and keeps those that are there', () => {
  const target = { address: { city: 'Mesa' }, name: 'text' };
  set(target, 'address.state', 'AZ');
  // `name` holds a text, which can't take members, so a new record replaces it.
  set(target, 'name.first.initial', 'A');
  expect(target).toEqual({ address: { city: 'Mesa', state: 'AZ' }, name: { first: { initial: 'A' } } });
});

test('nothing is written through a prototype', () => {
  // JSON.parse makes `__proto__` an ordinary key that a merge will meet. In an object literal it
  // would set the prototype instead.
  const attack = JSON.parse(
    '{"__proto__":{"admin":1},"constructor":{"prototype":{"admin":1}},"a":{"__proto__":{"admin":1}}}',
  );
  const target = {};
  set(target, '__proto__.admin', 1);
  set(target, 'constructor.prototype.admin', 1);
  const merged = extendDeep({}, attack);

  // The fresh `{}` would show a write that had reached the prototype shared by all objects.
  for (const record of [{}, target, merged, merged.a, extend({}, attack)]) expect(record).not.toHaveProperty('admin');
  expect(Object.keys(merged)).toEqual(['a']);
});

test('a deep merge joins records, replaces lists and leaves its inputs alone', () => {
  const stored = { plan: { name: 'Gold', codes: [1, 2, 3] } };
  const change = { plan: { codes: [9], since: new Date(0) } };
  // The spread copies one level only, so the target still shares `plan` with `stored`. The merge
  // must put a new record there to leave `stored` as it was.
  const merged = extendDeep({ ...stored }, null, change);

  expect(merged).toEqual({ plan: { name: 'Gold', codes: [9], since: new Date(0) } });
  expect(stored).toEqual({ plan: { name: 'Gold', codes: [1, 2, 3] } });
  expect(merged.plan.codes).not.toBe(change.plan.codes);
  expect(cloneDeep([stored])[0]?.plan).not.toBe(stored.plan);
});

test('a filter holds at every depth', () => {
  const source = { token: 1, user: { token: 2, id: 3 } };
  expect(extendWith({ deep: true, filter: (key) => key !== 'token' }, {}, source)).toEqual({ user: { id: 3 } });
});

test('flattenObject keeps falsy leaves and drops private keys', () => {
  // An empty record has no leaves, so `f` vanishes, while the null inside `e` is a leaf named by
  // its index.
  expect(flattenObject({ a: { b: 1, _c: 2 }, d: 0, e: [null], f: {} })).toEqual({ a_b: 1, d: 0, e_0: null });
});
