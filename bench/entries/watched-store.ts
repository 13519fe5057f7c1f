import { DataStore, type Subscriber } from '#/store/data-store';

/** A store that a benchmark can look into, as the page's global `store`. */
export class WatchedStore extends DataStore {
  subscriberCount = 0;
  lastNoticeTime = 0;

  constructor() {
    super();
    // The first subscriber is the first to be told.
    super.subscribe(() => {
      this.lastNoticeTime = performance.now();
    });
    Object.assign(globalThis, { store: this });
  }

  override subscribe(subscriber: Subscriber): () => void {
    const unsubscribe = super.subscribe(subscriber);
    this.subscriberCount += 1;
    return () => {
      unsubscribe();
      this.subscriberCount -= 1;
    };
  }
}
