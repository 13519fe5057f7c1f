import type { Storage } from '#/phone/storage/storage';

export function createMemoryStore(entries = new Map<string, string>()): Storage {
  return {
    getAllKeys: async () => [...entries.keys()],
    getItem: async (key) => entries.get(key) ?? null,
    setItem: async (key, value) => void entries.set(key, value),
    removeItem: async (key) => void entries.delete(key),
  };
}
