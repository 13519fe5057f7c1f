import { createRef, type ReactNode } from 'react';
import { View } from 'react-native';
import { isRefusal } from '#/api/api-error';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { copaysAreEqual } from '#/core/domain/copays';
import { isSameID } from '#/core/domain/ids';
import { isVisitCharged } from '#/core/domain/visit-states';
import type { CopayRecord } from '#/core/records/copay';
import type { ID } from '#/core/records/id';
import type { VisitRecord } from '#/core/records/visit';
import { toNumber } from '#/core/utils/values';
import type { InstanceOf } from '#/framework/component/types';
import { reload } from '#/store/reload';
import { write } from '#/store/write';
import { InsuranceActions } from '#/ui/people/insurance-actions';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { LoadFailure } from '#/ui/toolkit/lists/load-failure/load-failure';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { CalculatorFragment } from '../calculator-fragment/calculator-fragment';
import { billingFragmentStyles } from './billing-fragment-styles';

interface BillingFragmentProps extends ComponentProps {
  /** Offers "Do not charge". */
  skipPayment: boolean;
  /** The patient has been charged. */
  onCharge?(): unknown;
  /** The provider charges nothing. */
  onSkipPayment?(): unknown;
}

interface OwnState {
  /** Why the price could not be loaded. */
  priceFailure: string | null;
  /** The visit for which an amount was typed. */
  typedFor: ID | null;
}

/** What is changed by a charge, or by the decision against one. */
export const chargeOf = (visitID: ID | undefined) => `charge of visit ${visitID}`;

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
          ...this.getState<OwnState>({ priceFailure: null, typedFor: null }),
          visit,
          priceFlow: visit && selectors.getVisitPriceFlow(state, visit),
          visitTypeID: selectors.getCurrentVisitTypeID(state),
          patientID: selectors.getCurrentVisitPatientID(state),
          providerID: selectors.getCurrentVisitProviderID(state),
          chargedPrice: selectors.getCurrentVisitChargedPrice(state),
          isCharging: selectors.isBeingWritten(state, chargeOf(visit?.id)),
        };
      }

      override componentMounting(): void {
        super.componentMounting();
        const { visit, priceFlow } = this.getState();
        if (!isVisitCharged(visit) && priceFlow === 'pending') this.runHandler(this.loadPrice);
      }

      async loadPrice(): Promise<void> {
        const { visit, visitTypeID, patientID, providerID } = this.getState();
        if (!visit) return;
        this.setState({ priceFailure: null, typedFor: null });
        await this.waitOn('getVisitPrice', () =>
          this.getVisitPriceAction(visit, visitTypeID, patientID, providerID),
        ).catch((error) => this.setState({ priceFailure: this.getErrorMessage(error) }));
      }

      /** As the server has it now. */
      private async loadVisit(visitID: ID): Promise<VisitRecord | undefined> {
        return (await reload(this, () => this.ombrixAPI('getVisit', { visitID, glance: true }))).visit;
      }

      private async loadCharge(visitID: ID): Promise<CopayRecord | undefined> {
        const visit = await this.loadVisit(visitID);
        return isVisitCharged(visit) ? (visit?.copay ?? {}) : undefined;
      }

      /** False when the visit turns out to have been charged another amount before, or not to be charged. */
      async chargeVisitAction(visitID: ID, amount: string): Promise<boolean> {
        const asked: CopayRecord = { price: amount };
        const charged = await write<CopayRecord | null>(this, {
          subject: chargeOf(visitID),
          visit: visitID,
          // A colleague may have decided so meanwhile. The reason then takes the keypad's place.
          check: async () => ((await this.loadVisit(visitID))?.reason_for_no_charge ? null : undefined),
          send: async (copay) => {
            if (copay) return copay;
            const { visit } = await this.ombrixAPI('chargeVisit', { visitID, amount, forcePrice: true });
            const { dispatch, actions } = this.getStore();
            await dispatch(actions.updateVisits([{ ...visit, id: visitID, has_been_paid: true }]));
            return asked;
          },
          find: () => this.loadCharge(visitID),
        }).catch(async (error) => {
          // Another device may have charged it, which is then shown in place of the keypad.
          if (isRefusal(error)) await this.loadCharge(visitID).catch(() => {});
          throw error;
        });
        return charged !== null && copaysAreEqual(charged, asked);
      }

      async charge(): Promise<unknown> {
        const { visit } = this.getState();
        const amount = this.calculator.current?.getFormattedPrice();
        if (!visit || toNumber(amount) === 0 || !amount) return this.skipPayment();
        const isDone = await this.runTransitionAction('chargeVisit', visit.id, amount);
        return isDone && this.callProvidedCallback('onCharge');
      }

      onType(): void {
        this.setState(({ visit }) => ({ typedFor: visit?.id ?? null }));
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
        const { visit, priceFlow, isCharging, priceFailure, typedFor } = this.getState();
        if (isVisitCharged(visit)) return this.renderPaid();
        if (visit?.reason_for_no_charge) return this.renderReason(visit.reason_for_no_charge);
        if (this.isWaiting('getVisitPrice'))
          return <LoadingSpinner size="small" containerStyle={this.style('spinner')} />;

        const hasAmount = priceFlow !== 'pending' || isSameID(typedFor, visit?.id);
        return (
          <>
            {priceFailure && <LoadFailure message={priceFailure} onRetry={this.loadPrice} />}
            {(priceFlow === 'ambiguous' || priceFlow === 'failure') && this.renderWarning()}
            <View style={this.style('band')}>
              <AdvancedText style={this.style('bandText')}>{this.langTerm('amount_to_charge_patient')}</AdvancedText>
              {/* An amount that was typed for one visit is never the next one's. */}
              <CalculatorFragment key={visit?.id} ref={this.calculator} disabled={isCharging} onType={this.onType} />
            </View>
            <NavigationButtons vertical>
              <Button
                caption={this.langTerm('charge')}
                eventID="billingCharge"
                testID="billingCharge"
                disabled={isCharging || !hasAmount}
                onPress={this.charge}
              />
              {this.props.skipPayment && (
                <Button
                  type="link"
                  caption={this.langTerm('do_not_charge')}
                  eventID="billingSkip"
                  testID="billingSkip"
                  disabled={isCharging || this.isWaiting()}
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
