import { safeJSONParse } from '#/core/utils/json';
import { get } from '#/core/utils/records';
import { storage } from '#/phone/storage/storage';

const MAX_MEMORY_ENTRIES = 300;
const DEVICE_KEY_PREFIX = '_ombrixCache:';

export interface CacheSlot {
  key: string;
  maxAge: number;
  keptOnDevice?: boolean;
}

/** Removes the results kept on the device, which tell where the person was. */
export async function clearDeviceCache(): Promise<void> {
  const keys = (await storage.getAllKeys()).filter((key) => key.startsWith(DEVICE_KEY_PREFIX));
  await Promise.all(keys.map((key) => storage.removeItem(key)));
}

/** An engine's remembered results. They are kept as text, so a caller that changes its result changes no other's. */
export class APICacheEngine {
  private readonly memory = new Map<string, string>();

  async read<Result>({ key, maxAge, keptOnDevice }: CacheSlot): Promise<Result | undefined> {
    const text = keptOnDevice ? await storage.getItem(DEVICE_KEY_PREFIX + key).catch(() => null) : this.memory.get(key);
    const entry = safeJSONParse(text);
    const age = Date.now() - get(entry, 'ts', Number.NaN);
    return age >= 0 && age <= maxAge ? get<Result>(entry, 'result') : undefined;
  }

  async write({ key, keptOnDevice }: CacheSlot, result: unknown): Promise<void> {
    const text = JSON.stringify({ ts: Date.now(), result });
    // A full device must not fail a call that has its answer.
    if (keptOnDevice) return storage.setItem(DEVICE_KEY_PREFIX + key, text).catch(() => {});

    this.memory.delete(key);
    this.memory.set(key, text);
    const [oldest] = this.memory.keys();
    if (oldest !== undefined && this.memory.size > MAX_MEMORY_ENTRIES) this.memory.delete(oldest);
  }
}
