const SCRIPT_SCHEMES = new Set(['javascript', 'vbscript']);
/** These show made-up pages or reach into the phone's own files and programs. */
const INNER_SCHEMES = new Set(['about', 'blob', 'content', 'data', 'file', 'filesystem', 'intent']);

/** Browsers skip blanks and control characters while they read a scheme. */
function getScheme(address: string): string | undefined {
  return /^([a-z][a-z\d+.-]*):/.exec(address.replace(/[^!-\uffff]/g, '').toLowerCase())?.[1];
}

export const isScriptAddress = (address: string): boolean => SCRIPT_SCHEMES.has(getScheme(address) ?? '');

/** A link's address as the system is to open it; nothing for one that leads nowhere or must not be followed. */
export function toSystemAddress(address: string): string | undefined {
  const scheme = getScheme(address);
  if (!scheme || SCRIPT_SCHEMES.has(scheme) || INNER_SCHEMES.has(scheme)) return undefined;
  return address.trim().replace(/^(https?|tel):\/*/, '$1://');
}
