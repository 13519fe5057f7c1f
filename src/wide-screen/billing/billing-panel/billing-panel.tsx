import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { isHistoricalVisit } from '#/core/domain/visit-states';
import { BillingFragment } from '#/features/billing/billing-fragment/billing-fragment';
import { BillingSkipChargingFragment } from '#/features/billing/billing-skip-charging-fragment/billing-skip-charging-fragment';
import { getReasonsForNoCharge } from '#/features/billing/reasons-for-no-charge';
import { PanelBase } from '#/ui/toolkit/layout/panel-base/panel-base';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { BillingPanelStyles } from './billing-panel-styles';

/** Charges the current visit, or takes the reason for not doing so, in one place. */
export const BillingPanel = componentFactory(
  'BillingPanel',
  ({ Parent }) =>
    class BillingPanel extends Parent {
      override styleSheet = BillingPanelStyles;

      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          ...this.getState({ skipChargingMode: false }),
          reasonsForNoCharge: getReasonsForNoCharge(args),
        };
      }

      toggleSkipChargingMode(): void {
        this.setState(({ skipChargingMode }) => ({ skipChargingMode: !skipChargingMode }));
      }

      renderDisabled(): ReactNode {
        return (
          <View style={this.style('disabled')}>
            <Icon icon="wallet-with-cash" style={this.style('disabledIcon')} />
            <AdvancedText style={this.style('disabledText')}>{this.langTerm('billing_not_available')}</AdvancedText>
          </View>
        );
      }

      private renderBilling(): ReactNode {
        const { visit, reasonsForNoCharge, skipChargingMode } = this.getState();
        if (!isHistoricalVisit(visit)) return this.renderDisabled();
        if (!skipChargingMode) {
          const canGiveReason = reasonsForNoCharge.length > 0 && !visit?.reason_for_no_charge;
          return <BillingFragment skipPayment={canGiveReason} onSkipPayment={this.toggleSkipChargingMode} />;
        }
        return (
          <BillingSkipChargingFragment
            onSaveReason={this.toggleSkipChargingMode}
            onCancel={this.toggleSkipChargingMode}
          />
        );
      }

      override render(): ReactNode {
        return super.render(this.renderBilling());
      }
    },
  PanelBase,
);
