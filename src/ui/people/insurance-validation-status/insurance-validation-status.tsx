import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import type { UserRecord } from '#/core/records/user';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { insuranceValidationStatusStyles } from './insurance-validation-status-styles';

export interface InsuranceValidationStatusProps extends BaseProps {
  /** The current user unless given. */
  user?: Partial<UserRecord> | null;
}

/** Tells whether a user's insurance is validated. Nothing shows where the practice doesn't validate insurance. */
export const InsuranceValidationStatus = componentFactory(
  'InsuranceValidationStatus',
  ({ Parent }) =>
    class InsuranceValidationStatus extends Parent {
      declare readonly props: InsuranceValidationStatusProps;
      override styleSheet = insuranceValidationStatusStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const user = this.props.user ?? selectors.getCurrentUser(state);
        return {
          ...super.resolveState(args),
          validateInsurance:
            selectors.getPracticePreferenceValue(state, 'require_validated_insurance', false) ||
            selectors.getPracticePreferenceValue(state, 'validate_insurance', false),
          insuranceIsValidated: selectors.getUserInsuranceIsValidated(state, user),
        };
      }

      override render(): ReactNode {
        const { validateInsurance, insuranceIsValidated } = this.getState();
        if (!validateInsurance) return null;

        const warning = !insuranceIsValidated && 'insuranceNotVerified';
        return (
          <View style={this.style('insuranceContainer', this.props.style)} testID={this.props.testID}>
            <Icon icon={warning ? 'warning' : 'circle-check'} style={this.style('insuranceIcon', warning)} />
            <AdvancedText style={this.style('insuranceText', warning)}>
              {this.langTerm(warning ? 'insurance_not_verified' : 'insurance_is_valid')}
            </AdvancedText>
          </View>
        );
      }
    },
);
