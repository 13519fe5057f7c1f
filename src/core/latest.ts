/**
 * Of loads that overlap, only the latest counts. Each owner has its own latest; a component that keeps one of these for
 * itself need not name any.
 */
export class Latest {
  private readonly loads = new WeakMap<object, object>();

  /** Overtakes what began before. The result tells, at any time, whether this load still counts. */
  begin(owner: object = this): () => boolean {
    this.overtake(owner);
    return this.watch(owner);
  }

  /** For a load that overtakes nothing, but is overtaken together with the latest one. */
  watch(owner: object = this): () => boolean {
    const load = this.loads.get(owner);
    return () => this.loads.get(owner) === load;
  }

  /** Makes every answer too late. */
  overtake(owner: object = this): void {
    this.loads.set(owner, {});
  }
}
