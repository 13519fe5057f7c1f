import type { RouteInfo } from './route-entry';

interface TypedValue {
  value: unknown;
  /** What was stored when it was typed. */
  start: string | undefined;
}

interface TypingPlace {
  /** The number of the stay on the page. */
  stay: number | undefined;
  field: string;
}

type Fields = Map<string, TypedValue>;
type Place = Pick<RouteInfo, 'id' | 'stay'>;

/** What has been typed and not saved, for each page in the history. It lives in memory alone. */
export class TypedValues {
  private readonly stays = new Map<number | undefined, { typed: Fields; earlier: Fields }>();
  /** By the id of the page, for the next sign-in. */
  private waiting = new Map<string, Fields>();

  /** `former` is the stay that the history has kept. */
  enterPage({ id, stay }: Place, former: number | undefined): void {
    const earlier = this.getFields(former) ?? this.waiting.get(id);
    this.waiting.delete(id);
    this.stays.set(stay, { typed: new Map(), earlier: new Map(earlier) });
  }

  keepPages(places: readonly Place[]): void {
    for (const stay of this.stays.keys()) if (!places.some((place) => place.stay === stay)) this.stays.delete(stay);
  }

  /** For a page whose values have been saved. */
  forgetPage(stay: number | undefined): void {
    this.stays.delete(stay);
  }

  note({ stay, field }: TypingPlace, typed: TypedValue): void {
    this.stays.get(stay)?.typed.set(field, typed);
  }

  /** What stood there when the page was left. Only once. */
  takeBack({ stay, field }: TypingPlace): TypedValue | undefined {
    const earlier = this.stays.get(stay)?.earlier;
    const typed = earlier?.get(field);
    earlier?.delete(field);
    return typed;
  }

  /** The function puts what has been typed aside for the next sign-in, once the history has been reset. */
  holdForSignIn(places: readonly Place[]): () => void {
    const held = new Map(places.map(({ id, stay }) => [id, this.getFields(stay) ?? new Map()]));
    return () => {
      this.waiting = held;
    };
  }

  forgetAll(): void {
    this.stays.clear();
    this.waiting.clear();
  }

  private getFields(stay: number | undefined): Fields | undefined {
    const fields = this.stays.get(stay);
    return fields && new Map([...fields.earlier, ...fields.typed]);
  }
}
