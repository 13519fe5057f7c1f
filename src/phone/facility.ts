const originals = new Map<object, object>();

/** Puts other members in place of a facility's own until `restoreFacilities`. The one way tests reach the phone. */
export function replaceFacility<Facility extends object>(facility: Facility, members: Partial<Facility>): void {
  if (!originals.has(facility)) originals.set(facility, { ...facility });
  Object.assign(facility, members);
}

export function restoreFacilities(): void {
  for (const [facility, members] of originals) Object.assign(facility, members);
  originals.clear();
}
