const CARD_KEYS = ['cardHolder', 'number', 'expiryYear', 'expiryMonth', 'expiryDate', 'cvc', 'cvv'];

/** Deletes the card's details from each record, in place, once the processor has given a token for them. */
export function purgeCCInfoFromMemory(...records: (object | null | undefined)[]): void {
  for (const record of records) {
    if (!record) continue;
    for (const key of CARD_KEYS) Reflect.deleteProperty(record, key);
  }
}
