const PLACE = /<span\s[^>]*class\s*=\s*["']?\s*physician-name\s*["']?[^>]*>[^<]*<\/span\s*>|~signature~/i;

/** What goes under a form to show what is signed. The name is a value of its own, so nothing typed acts as markup. */
export function buildSignaturePreview(output: unknown, signature: string | null | undefined, missing: string) {
  const content = typeof output === 'string' ? output.replace(/\s+/g, ' ') : '';
  const place = signature ? '{SIGNATURE}' : '<span class="italic-text">{SIGNATURE}</span>';
  return {
    verbiage: `<div style="display:block">${content.replace(PLACE, () => place)}</div>`,
    data: { signature: signature || missing },
  };
}
