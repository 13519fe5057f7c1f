/**
 * Of loads that overlap, only the latest counts. Each owner has its own latest; a component that keeps one of these for
 * itself need not name any.
 */
export class Latest {
  private readonly loads = new WeakMap<object, object>();

  /** Overtakes whatever began before. The result tells, at any time, whether this one still counts. */
  begin(owner: object = this): () => boolean {
    this.loads.set(owner, {});
    return this.watch(owner);
  }

  /** For what overtakes nothing, but is overtaken together with the latest one. */
  watch(owner: object = this): () => boolean {
    const load = this.loads.get(owner);
    return () => this.loads.get(owner) === load;
  }
}
