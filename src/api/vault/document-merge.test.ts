import { type MergeOptions, mergeHealthDocument } from './document-merge';

const STAMP = { time: 5, userID: 9 };
const stamped = { updated_at: 5, updated_by: 9 };

describe('mergeHealthDocument', () => {
  it.each<[string, unknown, unknown, unknown, MergeOptions?]>([
    ['reason', { a: 1 }, { b: 2 }, { b: 2 }],
    ['phh', { kept: 1, questions: { a: 1 } }, { questions: { b: 2 } }, { kept: 1, questions: { b: 2 } }],
    ['insurance', { card: { a: 1 } }, { card: { b: 2 } }, { card: { a: 1, b: 2 } }],
    ['insurance', { a: 1 }, { b: 2 }, { b: 2 }, { skipMerge: { insurance: true } }],
    ['insurance', { a: 1 }, { no_insurance: true, plan: 'x' }, { no_insurance: true }],
    ['insurance', { a: 1 }, null, { no_insurance: true }],
    ['prescriptions', [{ id: 7 }, { id: 8 }], { id: '7', note: null }, [{ id: 8 }, { id: '7', note: null }]],
    ['prescriptions', [{ id: '7' }, { id: 8 }], { id: 7 }, [{ id: 8 }], { delete: true }],
    ['prescriptions', [{ id: 7 }], [{ id: 1 }], [{ id: 1 }], { skipMerge: { prescriptions: true } }],
    ['notes', { a: { b: 1, list: [1, 2] } }, { a: { list: [3] } }, { a: { b: 1, list: [3] } }],
  ])('%s: %j and %j give %j', (section, old, change, expected, options = {}) => {
    const current = { [section]: old };
    const before = JSON.stringify(current);
    expect(mergeHealthDocument(current, { [section]: change }, options, STAMP)).toHaveProperty(section, expected);
    expect(JSON.stringify(current)).toBe(before);
  });

  it('stamps what changed, and nothing else', () => {
    const current = { chart: [{ text: 'a' }], notes: { same: 1, other: 1 } };
    const merged = mergeHealthDocument(current, { chart: current.chart, notes: { same: 1, other: 2 } }, {}, STAMP);
    expect(merged.meta).toEqual({ ...stamped, notes: { ...stamped, other: stamped } });
    expect(mergeHealthDocument(current, {}, {}, STAMP)).toEqual(current);
  });

  it('names no author when there is none', () => {
    const merged = mergeHealthDocument({ chart: [{}] }, { chart: [{}] }, {}, { time: 5, userID: 0 });
    expect(merged.meta).toEqual({ updated_at: 5, chart: { updated_at: 5 } });
  });
});
