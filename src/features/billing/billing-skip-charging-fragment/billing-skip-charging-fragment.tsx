import type { ReactNode } from 'react';
import { View } from 'react-native';
import { isRefusal } from '#/api/api-error';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import type { VisitRecord } from '#/core/records/visit';
import { followChange } from '#/store/follow-change';
import { reload } from '#/store/reload';
import { Form } from '#/ui/fields/form/form';
import { SelectBoxField } from '#/ui/fields/select-box/select-box-field';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { chargeOf } from '../billing-fragment/billing-fragment';
import { getReasonsForNoCharge } from '../reasons-for-no-charge';
import { billingSkipChargingFragmentStyles } from './billing-skip-charging-fragment-styles';

interface BillingSkipChargingFragmentProps extends ComponentProps {
  onSaveReason?(): unknown;
  onCancel?(): unknown;
}

/** Asks why the current visit is not charged. */
export const BillingSkipChargingFragment = componentFactory(
  'BillingSkipChargingFragment',
  ({ Parent }) =>
    class BillingSkipChargingFragment extends Parent {
      declare readonly props: BillingSkipChargingFragmentProps;
      override styleSheet = billingSkipChargingFragmentStyles;

      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          visit: args.selectors.getCurrentVisit(args.state),
          reasonsForNoCharge: getReasonsForNoCharge(args),
        };
      }

      async updateReasonForNoChargeAction({ id }: VisitRecord, reason: string): Promise<void> {
        const save = () => this.ombrixAPI('updateReasonForNoCharge', { visitID: id, reason });
        await followChange(this, { subject: chargeOf(id), visit: id }, save).catch(async (error) => {
          // Another device may have charged it, which is then shown on the way back in place of the keypad.
          if (isRefusal(error)) await reload(this, () => this.ombrixAPI('getVisit', { visitID: id })).catch(() => {});
          throw error;
        });
        await this.getStore(({ dispatch, actions }) =>
          dispatch(actions.updateVisits([{ id, reason_for_no_charge: reason }])),
        );
      }

      async updateReasonForNoCharge(): Promise<unknown> {
        const { visit } = this.getState();
        const { reasonForNoCharge } = await this.getFormData<{ reasonForNoCharge: string }>();
        if (!visit) return undefined;
        await this.runTransitionAction('updateReasonForNoCharge', visit, reasonForNoCharge);
        return this.callProvidedCallback('onSaveReason');
      }

      cancel(): unknown {
        return this.callProvidedCallback('onCancel');
      }

      override render(): ReactNode {
        return (
          <>
            <View style={this.style('form')}>
              <Form ref={this.setFormReference}>
                <SelectBoxField
                  field="reasonForNoCharge"
                  testID="skipChargeReason"
                  caption={this.langTerm('reason_for_not_charging')}
                  options={this.getState('reasonsForNoCharge')}
                  validate="required"
                  canClear={false}
                />
              </Form>
            </View>
            <NavigationButtons vertical>
              <Button
                caption={this.langTerm('save')}
                eventID="updateReasonForNoCharge"
                testID="save"
                onPress={this.updateReasonForNoCharge}
              />
              <Button
                type="link"
                caption={this.langTerm('cancel')}
                eventID="cancelReasonForNoCharge"
                testID="cancel"
                disabled={this.isWaiting()}
                onPress={this.cancel}
              />
            </NavigationButtons>
          </>
        );
      }
    },
);
