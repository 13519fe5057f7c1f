const MOST_DIGITS = 5;

/** What stands in the entry, a text of cents, after a key: "0" to "9" or "00". */
export function typeKey(entry: string, key: string): string {
  const typed = entry + key;
  return typed.startsWith('0') || typed.length > MOST_DIGITS ? entry : typed;
}

/** The amount as the server takes it: 2550 cents are "25.50". */
export const toAmountText = (cents: number) => (cents / 100).toFixed(2);
