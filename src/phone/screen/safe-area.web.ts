import type { SafeArea } from './safe-area';

/** A browser keeps the page clear of the system's bars. */
export const safeArea: SafeArea = { getInsets: () => ({ top: 0, bottom: 0 }) };
