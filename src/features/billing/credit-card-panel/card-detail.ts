import type { Dayjs } from 'dayjs';
import type { CardDetails } from '#/api/payments/payment-processor-api-engine';
import { getDateWithFormat } from '#/core/dates/dates';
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
