import type { TraitableRecord } from '#/core/records/traitable';

/** Preferences or verbiages as the records that the app reads. */
export function presentTraitables(
  ownerType: 'Practice' | 'User',
  ownerID: number,
  values: Record<string, unknown>,
): TraitableRecord[] {
  return Object.entries(values).map(([name, value]) => ({
    id: `${ownerType}:${ownerID}:${name}`,
    owner_type: ownerType,
    owner_id: ownerID,
    name,
    value,
    group: ownerType,
  }));
}
