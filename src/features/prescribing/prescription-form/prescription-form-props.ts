import type { ComponentProps } from '#/component/component-props';

export interface PrescriptionFormProps extends ComponentProps {
  /** For a medication; else for a supply, which is written in the provider's own words. */
  medicationMode: boolean;
  /** Leaves out the pharmacy, as long as it is the visit's present one. */
  hidePharmacy?: boolean;
  showIconTittle?: boolean;
  viewOnly?: boolean;
  onPrescriptionCreated?: () => unknown;
  onPrescriptionUpdated?: () => unknown;
  onPrescriptionDeleted?: () => unknown;
  onCancel?: () => unknown;
}
