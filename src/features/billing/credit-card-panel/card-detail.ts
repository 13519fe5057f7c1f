import type { Dayjs } from 'dayjs';
import type { CardDetails } from '#/api/payments/payment-processor-api-engine';
import { getDateWithFormat } from '#/core/dates/dates';
import type { PaymentCard } from '#/core/records/user';
import { digitsOf } from '#/core/utils/text';

export interface CardForm {
  cardHolder: string;
  number: string;
  expiryDate: Dayjs | string;
  cvc: string;
  useFamilyMemberCC?: boolean | null;
}

/** The card as the processor takes it. */
export function toCardDetail({ cardHolder, number, expiryDate, cvc }: CardForm): CardDetails {
  const expiry = getDateWithFormat(expiryDate, 'MM/YYYY');
  return {
    name: cardHolder,
    number: digitsOf(number),
    expiryMonth: expiry.format('MM'),
    expiryYear: expiry.format('YYYY'),
    cvc,
  };
}

/** Whether the stored card is the one that was typed, by all that the server tells of it. */
export function isCardOf({ last4, name, exp_month, exp_year }: PaymentCard, typed: CardDetails): boolean {
  return (
    last4 === typed.number.slice(-4) &&
    (!name || name === typed.name) &&
    (!exp_month || Number(exp_month) === Number(typed.expiryMonth)) &&
    (!exp_year || Number(exp_year) === Number(typed.expiryYear))
  );
}
