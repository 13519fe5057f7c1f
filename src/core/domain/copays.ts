import type { CopayRecord } from '#/core/records/copay';
import { noe } from '#/core/utils/records';
import { formatMoney } from '#/core/validation/formatters';

type MaybeCopay = CopayRecord | null | undefined;

/** A copy with its display text, which is empty for a copay that names no amount. */
export function formatCopayObject(copay?: MaybeCopay): CopayRecord & { priceFormatted: string } {
  const price = copay?.price ?? copay?.amount;
  return { ...copay, priceFormatted: noe(price) ? (copay?.priceFormatted ?? '') : formatMoney(price) };
}

/** True when both come to the same amount. */
export function copaysAreEqual(first: MaybeCopay, second: MaybeCopay): boolean {
  return formatCopayObject(first).priceFormatted === formatCopayObject(second).priceFormatted;
}
