import type { ID } from './id';

export interface CopayRecord {
  /** In currency units. */
  price?: number | string | null;
  amount?: number | string | null;
  priceFormatted?: string;
}

/** What one patient pays a provider; a provider's `copay` is a list of these. */
export interface PatientCopay {
  patient_id?: ID;
  copay_object?: CopayRecord | null;
}
