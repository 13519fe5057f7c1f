import { createRef, type ReactNode } from 'react';
import { View } from 'react-native';
import { isRefusal } from '#/api/api-error';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { isVisitCharged } from '#/core/domain/visit-states';
import type { ID } from '#/core/records/id';
import { SessionEndedError } from '#/core/session-ended-error';
import { toNumber } from '#/core/utils/values';
import type { InstanceOf } from '#/framework/component/types';
import { reload } from '#/store/reload';
import { InsuranceActions } from '#/ui/people/insurance-actions';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { CalculatorFragment } from '../calculator-fragment/calculator-fragment';
import { billingFragmentStyles } from './billing-fragment-styles';
import { openChargesOf } from './open-charges';

interface BillingFragmentProps extends ComponentProps {
  /** Offers "Do not charge". */
  skipPayment: boolean;
  /** The patient has been charged. */
  onCharge?(): unknown;
  /** The provider charges nothing. */
  onSkipPayment?(): unknown;
}

/** Charges the current visit, or tells what was charged or why nothing was. */
export const BillingFragment = componentFactory(
  'BillingFragment',
  ({ Parent }) =>
    class BillingFragment extends Parent {
      declare readonly props: BillingFragmentProps;
      static defaultProps = { skipPayment: true } satisfies Partial<BillingFragmentProps>;
      override styleSheet = billingFragmentStyles;
      private readonly calculator = createRef<InstanceOf<typeof CalculatorFragment>>();

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const visit = selectors.getCurrentVisit(state);
        return {
          ...super.resolveState(args),
          visit,
          priceFlow: visit && selectors.getVisitPriceFlow(state, visit),
          visitTypeID: selectors.getCurrentVisitTypeID(state),
          patientID: selectors.getCurrentVisitPatientID(state),
          providerID: selectors.getCurrentVisitProviderID(state),
          chargedPrice: selectors.getCurrentVisitChargedPrice(state),
        };
      }

      override componentMounting(): void {
        super.componentMounting();
        const { visit, priceFlow, visitTypeID, patientID, providerID } = this.getState();
        if (!visit || isVisitCharged(visit) || priceFlow !== 'pending') return;
        this.runHandler(() => this.runNamedAction('getVisitPrice', visit, visitTypeID, patientID, providerID));
      }

      /** False when it turns out that the visit had been charged before. */
      async chargeVisitAction(visitID: ID, amount: string): Promise<boolean> {
        const openCharges = openChargesOf(this.getStore());
        const openCharge = openCharges.get(visitID);
        if (openCharge) {
          await this.getAPI().withinSession(openCharge);
          if (await this.hasBeenCharged(visitID)) return false;
        }

        const charge = this.ombrixAPI('chargeVisit', { visitID, amount, forcePrice: true });
        openCharges.set(
          visitID,
          charge.catch(() => {}),
        );
        try {
          const { visit } = await charge;
          openCharges.delete(visitID);
          await this.getStore(({ dispatch, actions }) =>
            dispatch(actions.updateVisits([{ ...visit, id: visitID, has_been_paid: true }])),
          );
          return true;
        } catch (error) {
          if (error instanceof SessionEndedError) throw error;
          const wasRefused = isRefusal(error);
          if (wasRefused) openCharges.delete(visitID);
          // Only the answer may have been lost.
          const isCharged = await this.hasBeenCharged(visitID).catch(() => false);
          if (isCharged && !wasRefused) return false;
          throw error;
        }
      }

      /** As the server has it now. */
      private async hasBeenCharged(visitID: ID): Promise<boolean> {
        const answer = await reload(this, () => this.ombrixAPI('getVisit', { visitID }));
        if (!answer) throw new SessionEndedError();
        return isVisitCharged(answer.visit);
      }

      async charge(): Promise<unknown> {
        const { visit } = this.getState();
        const amount = this.calculator.current?.getFormattedPrice();
        if (!visit || toNumber(amount) === 0 || !amount) return this.skipPayment();
        const isDone = await this.runTransitionAction('chargeVisit', visit.id, amount);
        return isDone && this.callProvidedCallback('onCharge');
      }

      skipPayment(): unknown {
        return this.callProvidedCallback('onSkipPayment');
      }

      renderPaid(): ReactNode {
        const price = this.getState('chargedPrice');
        return (
          <View style={this.style('outcome')}>
            <AdvancedText style={this.style('charged')}>
              {this.langTerm(price ? 'amount_charged' : 'charged')}
            </AdvancedText>
            {price ? <AdvancedText style={this.style('charged')}>{price}</AdvancedText> : null}
          </View>
        );
      }

      private renderReason(reason: string): ReactNode {
        return (
          <View style={this.style('outcome')}>
            <AdvancedText role="heading" style={this.style('reasonTitle')}>
              {this.langTerm('reason_for_no_charge')}
            </AdvancedText>
            <AdvancedText style={this.style('reason')}>{reason}</AdvancedText>
          </View>
        );
      }

      private renderWarning(): ReactNode {
        return (
          <View style={this.style('warning')}>
            <Icon icon="warning" style={this.style('warningIcon')} />
            <AdvancedText style={this.style('warningText')}>
              {this.langTerm('provider_not_enough_insurance_info')}
            </AdvancedText>
            <AdvancedText style={this.style('warningText')}>
              {this.langTerm('provider_unable_to_calculate_responsibility_price')}
            </AdvancedText>
          </View>
        );
      }

      override render(): ReactNode {
        const { visit, priceFlow } = this.getState();
        if (isVisitCharged(visit)) return this.renderPaid();
        if (visit?.reason_for_no_charge) return this.renderReason(visit.reason_for_no_charge);
        if (this.isWaiting('getVisitPrice'))
          return <LoadingSpinner size="small" containerStyle={this.style('spinner')} />;

        return (
          <>
            {(priceFlow === 'ambiguous' || priceFlow === 'failure') && this.renderWarning()}
            <View style={this.style('band')}>
              <AdvancedText style={this.style('bandText')}>{this.langTerm('amount_to_charge_patient')}</AdvancedText>
              {/* An amount that was typed for one visit is never the next one's. */}
              <CalculatorFragment key={visit?.id} ref={this.calculator} />
            </View>
            <NavigationButtons vertical>
              <Button
                caption={this.langTerm('charge')}
                eventID="billingCharge"
                testID="billingCharge"
                onPress={this.charge}
              />
              {this.props.skipPayment && (
                <Button
                  type="link"
                  caption={this.langTerm('do_not_charge')}
                  eventID="billingSkip"
                  testID="billingSkip"
                  disabled={this.isWaiting()}
                  onPress={this.skipPayment}
                />
              )}
            </NavigationButtons>
          </>
        );
      }
    },
  { mixins: [InsuranceActions] },
);
