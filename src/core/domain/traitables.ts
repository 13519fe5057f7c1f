import type { TraitableRecord } from '#/core/records/traitable';

type Traitable = Pick<TraitableRecord, 'owner_type' | 'owner_id' | 'name'>;

/** The key of a preference or a verbiage, such as "practice:12:custom_tos". */
export function getTraitableID(traitable: Traitable): string;
export function getTraitableID(traitable: Traitable | null | undefined): string | undefined;
export function getTraitableID(traitable: Traitable | null | undefined): string | undefined {
  return traitable ? `${traitable.owner_type}:${traitable.owner_id}:${traitable.name}` : undefined;
}
