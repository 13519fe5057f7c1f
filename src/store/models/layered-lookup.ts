import { isPatientUser } from '#/core/domain/roles';
import type { RecordOrID } from '#/core/records/id';
import type { TraitableRecord } from '#/core/records/traitable';
import { listOf } from '#/core/utils/lists';
import { get } from '#/core/utils/records';
import type { StoreState } from '../template';
import { type Collection, getModelID, mapToArray } from '../toolkit/collection';
import { memoize } from '../toolkit/create-selector';
import { valueSelector } from '../toolkit/value-selector';
import { getCurrentPracticeID } from './practices';
import { getCurrentUserID, getUser } from './users';
import { getCurrentVisitTypeID, getVisitType } from './visit-types';
import { getCurrentVisitID, getVisit } from './visits';

/** An owner that is left out means the current one; -1 switches its level off. */
export type Owners = [practice?: RecordOrID, user?: RecordOrID, visit?: RecordOrID, visitType?: RecordOrID];
type UserOwners = [practice?: RecordOrID, user?: RecordOrID];
type PracticeOwners = [practice?: RecordOrID];

/** One owner's records by name. */
type Level = Map<string, TraitableRecord>;

const NO_LEVEL: Level = new Map();

/** The type is part of the key because the number 5 and the text "5" are different owners. */
const ownerKey = (ownerType: string, ownerID: unknown) => `${ownerType}:${typeof ownerID}:${String(ownerID)}`;

/** Built once for each version of a collection, so that a lookup costs the same however many records are stored. */
const levelsByOwner = memoize((collection: Collection<TraitableRecord>) => {
  const levels = new Map<string, Level>();
  for (const record of mapToArray(collection)) {
    if (!record.owner_id) continue;
    const key = ownerKey(String(record.owner_type).toLowerCase(), record.owner_id);
    levels.set(key, (levels.get(key) ?? new Map()).set(record.name, record));
  }
  return levels;
});

const levelOfList = memoize(
  (records: TraitableRecord[]): Level => new Map(records.filter(Boolean).map((record) => [record.name, record])),
);

const mergeLevels = memoize(
  (...levels: Level[]): Record<string, TraitableRecord> => Object.fromEntries(levels.flatMap((level) => [...level])),
);

/** The records of a level that no stronger level overrules. */
const recordsInForce = memoize((level: Level, ...stronger: Level[]) =>
  [...level.values()].filter(({ name }) => !stronger.some((other) => other.has(name))),
);

function recordIn(levels: Level[], name: string): TraitableRecord | undefined {
  return levels.findLast((level) => level.has(name))?.get(name);
}

/** True for what reads as no text at all; false and 0 are values. */
function isBlank(value: unknown): boolean {
  if (Array.isArray(value)) return value.length <= 1 && isBlank(value[0]);
  return value === null || value === undefined || (typeof value === 'string' && value.trim() === '');
}

/** A name such as "currency.symbol" reads a member of the value of "currency". */
function valueIn(levels: Level[], name: string): unknown {
  const cut = name.search(/\W/);
  const whole = recordIn(levels, cut < 0 ? name : name.slice(0, cut))?.value;
  const value = cut < 0 ? whole : get(whole, name.slice(cut + 1));
  return isBlank(value) ? undefined : value;
}

/** The selectors over one kind of record. Of the levels practice, visit, visit type and user, the later wins. */
export function createLayeredSelectors<Usual>(kind: 'preferences' | 'verbiages') {
  const levelOf = (state: StoreState, ownerType: string, ownerID: unknown): Level =>
    levelsByOwner(state.data[kind]).get(ownerKey(ownerType, ownerID)) ?? NO_LEVEL;

  const practiceLevel = (state: StoreState, practice: RecordOrID) =>
    levelOf(state, 'practice', getModelID(practice) || getCurrentPracticeID(state));

  const userLevel = (state: StoreState, user: RecordOrID) =>
    levelOf(state, 'user', getModelID(user) || getCurrentUserID(state));

  const userLevels = (state: StoreState, ...[practice, user]: UserOwners) => [
    practiceLevel(state, practice),
    userLevel(state, user),
  ];

  function allLevels(state: StoreState, ...[practice, user, visit, visitType]: Owners): [Level, Level, Level, Level] {
    const userID = getModelID(user) || getCurrentUserID(state);
    const visitID = getModelID(visit) || getCurrentVisitID(state);
    const type = getVisitType(state, getModelID(visitType) || getCurrentVisitTypeID(state));
    // A patient's visit runs by the settings of its provider.
    const ownerID = isPatientUser(getUser(state, userID)) ? getVisit(state, visitID)?.preferred_physician_id : userID;
    return [
      practiceLevel(state, practice),
      levelOf(state, 'visit', visitID),
      levelOfList(listOf(type?.[kind])),
      levelOf(state, 'user', ownerID),
    ];
  }

  return {
    merged: (state: StoreState, ...owners: Owners) => mergeLevels(...allLevels(state, ...owners)),

    value: valueSelector<Usual, Owners>((state, name, ...owners) => valueIn(allLevels(state, ...owners), name)),
    userValue: valueSelector<Usual, UserOwners>((state, name, ...owners) =>
      valueIn(userLevels(state, ...owners), name),
    ),
    practiceValue: valueSelector<Usual, PracticeOwners>((state, name, practice) =>
      valueIn([practiceLevel(state, practice)], name),
    ),

    visitRecord: (state: StoreState, name: string, ...owners: Owners) => recordIn(allLevels(state, ...owners), name),
    userRecord: (state: StoreState, name: string, ...owners: UserOwners) =>
      recordIn(userLevels(state, ...owners), name),
    practiceRecord: (state: StoreState, name: string, practice?: RecordOrID) =>
      practiceLevel(state, practice).get(name),

    visitRecords(this: void, state: StoreState, ...owners: Owners) {
      const [, visit, visitType, user] = allLevels(state, ...owners);
      return recordsInForce(visit, visitType, user);
    },
    userRecords: (state: StoreState, _practice?: RecordOrID, user?: RecordOrID) =>
      recordsInForce(userLevel(state, user)),
    practiceRecords: (state: StoreState, practice?: RecordOrID) => recordsInForce(practiceLevel(state, practice)),
  };
}
