import type { RecordOrID } from '#/core/records/id';
import type { PracticeRecord, PracticeTag } from '#/core/records/practice';
import { listOf } from '#/core/utils/lists';
import { getPractices } from '../models/practices';
import { getPracticePreferenceValue } from '../models/preferences';
import type { StoreState } from '../template';
import { elementsOf, getModelID, type OneOrMany } from '../toolkit/collection';
import { memoize } from '../toolkit/create-selector';

export interface PracticeTagGroup extends PracticeTag {
  practices: PracticeRecord[];
}

/** A practice that names no states serves them all. */
export function servesState(practice: PracticeRecord, stateCode: string | null | undefined): boolean {
  const served = listOf(practice.locations_served?.state);
  return !stateCode || served.length === 0 || served.includes(stateCode);
}

const priorityOf = (tag: PracticeTag) => tag.priority ?? Number.MAX_VALUE;

/** `tagLists[i]` holds the tags of `practices[i]`; they come one by one so that the memory compares each. */
const groupByTag = memoize((practices: PracticeRecord[], ...tagLists: PracticeTag[][]) => {
  const groups = new Map<string, PracticeTagGroup>();
  practices.forEach((practice, index) => {
    for (const tag of listOf(tagLists[index])) {
      if (!tag?.display || !tag.label) continue;
      const group = groups.get(tag.label) ?? { ...tag, practices: [] };
      if (!group.practices.includes(practice)) group.practices.push(practice);
      groups.set(tag.label, group);
    }
  });
  return [...groups.values()].sort((a, b) => priorityOf(a) - priorityOf(b));
});

/** The specialties on offer in a state, each with its practices. */
export function getPracticeTags(
  state: StoreState,
  stateCode?: string | null,
  excluded?: OneOrMany<NonNullable<RecordOrID>>,
): PracticeTagGroup[] {
  const excludedIDs = elementsOf(excluded).map((practice) => getModelID(practice));
  const practices = getPractices(state);
  const tagLists = practices.map((practice) => {
    const isOffered = !excludedIDs.includes(practice.id) && servesState(practice, stateCode);
    return listOf(isOffered ? getPracticePreferenceValue<PracticeTag[]>(state, 'tags', undefined, practice) : null);
  });
  return groupByTag(practices, ...tagLists);
}
