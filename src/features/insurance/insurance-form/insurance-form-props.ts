import type { BaseProps } from '#/component/component-props';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import type { StyleValue } from '#/framework/theme/style';
import type { FieldsHelperProps } from '#/ui/fields/fields-helper';
import type { FormableProps } from '#/ui/fields/formable';

export interface InsuranceFormProps extends BaseProps, FieldsHelperProps, FormableProps {
  /** The insured person; the patient of the visit, else the current user, unless given. */
  user?: UserRecord | null;
  /** Whose rules hold; the current practice unless given. */
  practiceID?: ID | null;
  /** Read-only, with everything that is known of the policy holder. */
  reviewState?: boolean;
  viewOnly?: boolean;
  disabled?: boolean;
  /** False asks for a policy also where the patient has declined insurance before. Choosing an insurer takes that back. */
  disallowNoInsurance?: boolean;
  hideVerificationStatus?: boolean;
  insuranceDescriptionContainerStyle?: StyleValue;
  insuranceDescriptionStyle?: StyleValue;
}
