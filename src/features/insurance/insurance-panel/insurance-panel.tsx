import { createRef, type ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { InsuranceData } from '#/core/records/insurance';
import { sizeOf } from '#/core/utils/records';
import type { InstanceOf } from '#/framework/component/types';
import { InsuranceActions } from '#/ui/people/insurance-actions';
import { findPatientRecord } from '#/ui/people/patient-insurance';
import { type ButtonDefinitions, ButtonsHelper, type ButtonsHelperProps } from '#/ui/toolkit/buttons/buttons-helper';
import { PanelBase, type PanelProps } from '#/ui/toolkit/layout/panel-base/panel-base';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { InsuranceForm } from '../insurance-form/insurance-form';
import type { InsuranceFormProps } from '../insurance-form/insurance-form-props';
import { insurancePanelStyles } from './insurance-panel-styles';

export interface InsurancePanelProps extends PanelProps, ButtonsHelperProps, Omit<InsuranceFormProps, 'children'> {
  /** Says that there is no policy in place of an empty form. */
  showEmptyState?: boolean;
}

/** A person's policy with a button that saves it. */
export const InsurancePanel = componentFactory(
  'InsurancePanel',
  ({ Parent }) =>
    class InsurancePanel extends Parent {
      declare readonly props: InsurancePanelProps;
      override styleSheet = insurancePanelStyles;
      private readonly insuranceForm = createRef<InstanceOf<typeof InsuranceForm>>();

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          ...this.getState<{ insuranceData: InsuranceData | undefined; hasFailed: boolean }>({
            insuranceData: undefined,
            hasFailed: false,
          }),
          user: this.props.user ?? selectors.getCurrentUser(state),
        };
      }

      override componentMounting(): void {
        super.componentMounting();
        // The form loads for itself.
        if (this.props.showEmptyState) this.runHandler(this.loadPolicy);
      }

      private async loadPolicy(): Promise<void> {
        const user = this.getState('user');
        const healthRecord = findPatientRecord({ app: this.getApp(), store: this.getStore() }, user?.id);
        try {
          this.setState({ insuranceData: await this.runDataAction('loadInsuranceData', { healthRecord, user }) });
        } catch {
          // The form then offers another try. "Not completed" might be wrong.
          this.setState({ hasFailed: true });
        }
      }

      async onSaveInsuranceData(): Promise<void> {
        const form = this.insuranceForm.current;
        if (!form) return;
        await form.saveInsuranceData();
        await form.validateInsuranceData();
        this.showToastSuccess(this.langTerm('successfully_updated_information'));
      }

      override getButtons(): ButtonDefinitions {
        return [
          this.getBackButtonDefinition(),
          {
            name: 'update',
            caption: this.langTerm('update'),
            eventID: this.props.reviewState ? 'reviewInsuranceInfo' : 'updateInsurance',
            testID: 'updateInsurance',
            disabled: this.isWaiting('data', 'transition'),
            onPress: this.onSaveInsuranceData,
          },
        ];
      }

      renderEmptyState(policy: InsuranceData | undefined): ReactNode {
        return (
          <View style={this.style('emptyState')}>
            <Icon icon="noinsurance-icon" style={this.style('emptyStateIcon')} />
            <AdvancedText style={this.style('emptyStateText')}>
              {this.langTerm(policy?.no_insurance ? 'patient_opted_no_insurance' : 'patient_profile_incomplete')}
            </AdvancedText>
          </View>
        );
      }

      override render(): ReactNode {
        const { user, insuranceData, hasFailed } = this.getState();
        const { showEmptyState, title, showSpinner, buttons, buttonProps, style, testID, ...formProps } = this.props;
        if (!user) return null;
        const isEmpty = sizeOf(insuranceData) === 0 || insuranceData?.no_insurance;
        if (showEmptyState && isEmpty && !hasFailed) return super.render(this.renderEmptyState(insuranceData));
        return super.render(
          <>
            <InsuranceForm {...formProps} key={user.id} ref={this.insuranceForm} user={user} />
            {this._renderButtons()}
          </>,
        );
      }
    },
  { parent: PanelBase, mixins: [InsuranceActions, ButtonsHelper] },
);
