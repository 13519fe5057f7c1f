/*
 * Keeps each provider's saved prescription forms in a map held per platform, as a list in the
 * order of saving.
 */
import { areaState, type Platform } from '../area';
import type { User } from '../data/user';
import type { Input } from '../http/input';

/** What a favourite keeps of the request that saves it. */
const FAVOURITE_FIELDS = [
  'name',
  'strength',
  'dispense',
  'dispense_unit_id',
  'lexi_gen_product_id',
  'lexi_drug_syn_id',
  'lexi_synonym_type_id',
  'refills',
  'dose',
  'frequency',
  'days_supply',
  'instructions',
  'pharmacy_notes',
  'substitutions',
  'is_dme',
  'dme_type',
];

/** By the provider's id. */
export const favouritesOf = areaState(() => new Map<number, Record<string, unknown>[]>());

export function addFavourite(platform: Platform, provider: User, input: Input): void {
  input.requiredText('name');
  // A field the request lacks is stored as null, so each favourite has the same keys. Values are
  // kept as they were sent.
  const favourite = Object.fromEntries(FAVOURITE_FIELDS.map((field) => [field, input.fields[field] ?? null]));
  const all = favouritesOf(platform);
  all.set(provider.id, [...(all.get(provider.id) ?? []), favourite]);
}
