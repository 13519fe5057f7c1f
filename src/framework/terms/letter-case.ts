// Opening marks are skipped, so that "¿sabía que…?" and "(optional)" get their capital too.
const FIRST_LETTER = /^[\s¿¡("«]*\S/;
const FIRST_LETTER_OF_WORD = /(?:^|\s)[¿¡("«]*\S/g;

const toUpperCase = (text: string) => text.toUpperCase();

/** Changes letter case as the prefix of a placeholder asks: `^` first letter, `^^` each word, `^^^` all, `_` none. */
export function applyCasePrefix(prefix: string, text: string): string {
  switch (prefix) {
    case '^':
      return text.replace(FIRST_LETTER, toUpperCase);
    case '^^':
      return text.replace(FIRST_LETTER_OF_WORD, toUpperCase);
    case '^^^':
      return text.toUpperCase();
    case '_':
      return text.toLowerCase();
    default:
      return text;
  }
}
