import type { HealthDocument } from '#/core/records/health-record';
import { get } from '#/core/utils/records';
import { keepBoth } from './keep-both';

/** Where a stored document tells of each device when that wrote last. */
const STAMPS = 'written_by_device';
/** So many devices seldom write one document. */
const MOST_STAMPS = 40;
/** Whoever has read an older one is as good as gone. */
const MOST_VERSIONS = 40;

/** Times by the names of devices, the latest writer last. */
type Stamps = Record<string, number>;

export interface DocumentVersion {
  /** Without the stamps. */
  document: HealthDocument;
  /** The writes that it holds. Whoever writes carries the others' stamps along. */
  stamps: Stamps;
  /** Those of them that no earlier version held. */
  latest: Stamps;
}

/** Whether whoever wrote the one had read the other. */
export function isBuiltOn({ stamps }: DocumentVersion, { latest }: DocumentVersion): boolean {
  return Object.entries(latest).every(([device, time]) => (stamps[device] ?? 0) >= time);
}

function joinStamps(first: Stamps, second: Stamps): Stamps {
  const joined = { ...first };
  for (const [device, time] of Object.entries(second)) joined[device] = Math.max(time, joined[device] ?? 0);
  return joined;
}

export function readVersion(stored: HealthDocument): DocumentVersion {
  const stamps = get<Stamps>(stored, `meta.${STAMPS}`, {});
  const latest = Object.fromEntries(Object.entries(stamps).slice(-1));
  if (!stored.meta) return { document: stored, stamps, latest };
  const { [STAMPS]: _stamps, ...meta } = stored.meta;
  return { document: { ...stored, meta }, stamps, latest };
}

export function toStored({ document, stamps }: DocumentVersion): HealthDocument {
  return { ...document, meta: { ...document.meta, [STAMPS]: stamps } };
}

/**
 * What this device knows of a document's past. The vault keeps only what was written last, also where its writer had not
 * read what stood there before: that is told from the stamps, and both are joined by what they had in common.
 */
export class DocumentVersions {
  private readonly device = `d${Math.random().toString(36).slice(2, 10)}`;
  private lastTime = 0;
  private known: DocumentVersion[] = [];

  /** The next version, which this device is about to write. */
  stamp(document: HealthDocument, former: DocumentVersion): DocumentVersion {
    this.lastTime = Math.max(Date.now(), this.lastTime + 1);
    const { [this.device]: _former, ...others } = former.stamps;
    const latest = { [this.device]: this.lastTime };
    const recent = Object.entries(others).slice(1 - MOST_STAMPS);
    return { document, stamps: { ...Object.fromEntries(recent), ...latest }, latest };
  }

  remember(version: DocumentVersion): void {
    const former = this.known.at(-1);
    if (former?.document === version.document && isBuiltOn(former, version)) return;
    // The first stays, since every other was built on it.
    if (this.known.length >= MOST_VERSIONS) this.known.splice(1, 1);
    this.known.push(version);
  }

  /** The newer version if it was built on the former one, else what both hold. */
  join(former: DocumentVersion, newer: DocumentVersion): DocumentVersion {
    if (isBuiltOn(newer, former)) return newer;
    const isKnown = this.known.some((version) => isBuiltOn(version, newer) && isBuiltOn(newer, version));
    // Others may write without stamps.
    const isStamped = Object.keys(newer.stamps).length > 0;
    // An earlier version that was late on its way.
    if (!isKnown && isStamped && isBuiltOn(former, newer)) return former;

    const common = this.known
      .filter((version) => isBuiltOn(newer, version) && isBuiltOn(former, version))
      .reduce<DocumentVersion | undefined>(
        (latest, version) => (!latest || isBuiltOn(version, latest) ? version : latest),
        this.known[0],
      );
    // Where they share a write that no known version holds, the same words in both are no two people's.
    const isInCommon = ([device, time]: [string, number]) =>
      Math.min(time, newer.stamps[device] ?? 0) <= (common?.stamps[device] ?? 0);
    const shareMore = !isStamped || !Object.entries(former.stamps).every(isInCommon);
    return {
      document: keepBoth(common?.document ?? {}, newer.document, former.document, { shareMore, areWritten: true }),
      stamps: joinStamps(former.stamps, newer.stamps),
      latest: joinStamps(former.latest, newer.latest),
    };
  }
}
