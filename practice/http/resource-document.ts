/** A record in the form of version 3. `related` resources become relationships and are included. */
export interface Resource {
  type: string;
  attributes: { id: number };
  related?: Record<string, Resource | Resource[] | undefined>;
}

const referenceTo = ({ type, attributes }: Resource) => ({ id: String(attributes.id), type });

export function resourceDocument(primary: Resource | Resource[], meta: object = {}) {
  const included: object[] = [];

  function write(resource: Resource): object {
    const relationships: Record<string, { data: object }> = {};
    for (const [name, related] of Object.entries(resource.related ?? {})) {
      // An undefined relation is left out altogether, whereas an empty list stays as `data: []`.
      if (!related) continue;
      relationships[name] = { data: Array.isArray(related) ? related.map(referenceTo) : referenceTo(related) };
      // Wrapping and flattening lets one resource and a list take the same path. The nested calls
      // push before the outer push runs, so deeper resources come first. `related` must not lead
      // back to its owner, or the recursion would not end.
      included.push(...[related].flat().map(write));
    }
    return { ...referenceTo(resource), attributes: resource.attributes, relationships };
  }

  return { data: Array.isArray(primary) ? primary.map(write) : write(primary), included, meta };
}
