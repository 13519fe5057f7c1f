import { DEFAULT_LOCALE, langTerm } from '#/locales/terms';
import { awaitCodeFile } from '#/phone/network/code-files.web';
import type { LaterCode } from './fetch';

/** A browser gets it as a file of its own. After a failure the next call tries again. */
export async function fetchLaterCode(): Promise<LaterCode> {
  try {
    return await awaitCodeFile(import('./contents'));
  } catch (cause) {
    throw new Error(langTerm(DEFAULT_LOCALE, 'error_no_connection'), { cause });
  }
}
