import type { Updates } from './updates';

/** A browser gets the newest code with every load. */
export const updates: Updates = {
  isEnabled: () => false,
  isNewerBundlePublished: async () => false,
  installAndRestart: async () => location.reload(),
};
