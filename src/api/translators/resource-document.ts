import type { ID } from '#/core/records/id';
import { isSafeKey, noe, type PlainRecord } from '#/core/utils/records';
import { gather } from './entries';
import type { ListMeta, Payload } from './payload';

interface Reference {
  id: ID;
  type: string;
}

export interface Resource extends Reference {
  attributes?: PlainRecord & { id?: ID };
  relationships?: Record<string, { data?: Reference | (Reference | null)[] | null } | null>;
}

/** A version-3 answer. */
export interface ResourceDocument {
  data?: Resource | (Resource | null)[] | null;
  included?: Resource[];
  meta?: ListMeta;
}

export interface FlatDocument {
  data: Payload;
  meta: ListMeta;
}

/** A type without a collection only ever becomes a field of the record that refers to it. */
const COLLECTION_OF_TYPE = new Map<string, string | null>([
  ['current_user', 'users'],
  ['user', 'users'],
  ['dependent', 'users'],
  ['practice_provider', 'users'],
  ['patient', 'users'],
  ['address', 'addresses'],
  ['pharmacy', 'pharmacies'],
  ['preference', 'preferences'],
  ['verbiage', 'verbiages'],
  ['practice', 'practices'],
  ['visit_type', 'visit_types'],
  ['visit_type_membership', 'visit_type_memberships'],
  ['visit_attendee_membership', 'visit_attendees'],
  ['user_provider', 'sso_providers'],
  ['integration', 'integration'],
  ['visit_survey', null],
  ['misc_question', null],
  ['chart_question', null],
  ['chart_question_template', null],
  ['chart_question_template_question', null],
  ['dynamic_form_field', null],
  ['intake_form', null],
  ['card', null],
]);

/** Resources that all include each other would nest exponentially, so a record this big is not embedded twice. */
const MAX_REPEATED_SIZE = 1000;

interface Filed {
  record: PlainRecord;
  /** How many resources the record holds, itself included. */
  size: number;
  complete: boolean;
}

function collectionOf({ type }: Reference): string | null {
  const collection = COLLECTION_OF_TYPE.get(type);
  if (collection === undefined) throw new TypeError(`Unknown model type: ${type}`);
  return collection;
}

/** Users and practices own preferences and verbiages, and are never a field of another record. */
function isOwner(resource: Reference): boolean {
  const collection = collectionOf(resource);
  return collection === 'users' || collection === 'practices';
}

function keyOf({ type, id }: Reference): string {
  return `${type}/${id}`;
}

class Flattener {
  readonly collections: Record<string, unknown[]> = {};
  private readonly included: Map<string, Resource>;
  private readonly filed = new Map<Resource, Filed>();

  constructor(document: ResourceDocument) {
    this.included = new Map(gather(document.included).map((resource) => [keyOf(resource), resource]));
  }

  /** Files a resource once, however often it is reached, and gives what a parent may embed of it. */
  file(resource: Resource | null): Filed {
    if (!resource) throw new Error('Model is undefined');
    const known = this.filed.get(resource);
    if (known?.complete && known.size <= MAX_REPEATED_SIZE) return known;

    const filed: Filed = { record: { ...resource.attributes }, size: 1, complete: false };
    // One that is still being filed includes itself: its bare attributes end the circle.
    if (known) return filed;

    this.filed.set(resource, filed);
    this.append(collectionOf(resource), [filed.record]);
    if (isOwner(resource)) {
      this.append('preferences', gather(filed.record.preferences));
      this.append('verbiages', gather(filed.record.verbiages));
    }
    this.fileRelationships(resource, filed);
    filed.complete = true;
    return filed;
  }

  private append(collection: string | null, records: unknown[]): void {
    if (collection && records.length > 0) (this.collections[collection] ??= []).push(...records);
  }

  private fileRelationships(resource: Resource, parent: Filed): void {
    for (const [name, relationship] of Object.entries(resource.relationships ?? {})) {
      const references = relationship?.data;
      if (!references || !isSafeKey(name)) continue;

      const embedded: PlainRecord[] = [];
      for (const reference of [references].flat()) {
        const related = this.resolve(resource, name, reference);
        const { record, size } = this.file(related);
        if (isOwner(related)) continue;
        embedded.push(record);
        parent.size += size;
      }
      if (embedded.length > 0) parent.record[name] = Array.isArray(references) ? embedded : embedded[0];
    }
  }

  private resolve({ id, type }: Resource, name: string, reference: Reference | null): Resource {
    const related = reference && this.included.get(keyOf(reference));
    if (related) return related;

    const fault = noe(reference)
      ? `Invalid '${name}' relationship specified on model`
      : `'${name}' relationship specified on model but not found in included relationships`;
    throw new Error(`${fault}: model (${JSON.stringify({ id, type })}), relationship(${JSON.stringify(reference)})`);
  }
}

/** Sorts the resources of a version-3 answer into the store's collections. The answer itself stays as it is. */
export function mutateFastJSONResponse(document: ResourceDocument | null | undefined): FlatDocument | undefined {
  if (!document?.data) return undefined;
  const flattener = new Flattener(document);
  for (const resource of [document.data].flat()) flattener.file(resource);
  return { data: flattener.collections, meta: document.meta ?? {} };
}
