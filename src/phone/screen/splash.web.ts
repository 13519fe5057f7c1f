import type { Splash } from './splash';

/** A browser shows no splash screen. */
export const splash: Splash = { hold() {}, hide() {} };
