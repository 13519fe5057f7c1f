import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { HealthDocument } from '#/core/records/health-record';
import type { UserRecord } from '#/core/records/user';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { PanelBase, type PanelProps } from '#/ui/toolkit/layout/panel-base/panel-base';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { findChangedSections } from './acknowledged-history';
import { patientProfilePanelStyles } from './patient-profile-panel-styles';

export interface PatientProfilePanelProps extends PanelProps {
  patient: UserRecord;
}

/** The lower layer of `PatientProfilePanel`: staff acknowledge what has changed in the patient's health history. */
export const AcknowledgementLayer = componentFactory(
  'HistoryAcknowledgementLayer',
  ({ Parent }) =>
    class AcknowledgementLayer extends Parent {
      declare readonly props: PatientProfilePanelProps;
      override styleSheet = patientProfilePanelStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const { patient } = this.props;
        return {
          ...super.resolveState(args),
          ...this.getState<{ historyFailure: string | null }>({ historyFailure: null }),
          healthRecord: selectors.findUserHealthRecord(state, patient),
          healthDocument: selectors.getUserHealthRecord(state, patient)?.document,
          requireChartConfirmation: Boolean(
            selectors.getVisitTypePreference(state, 'phi_require_chart_confirmation', false),
          ),
        };
      }

      /** A history that nobody has acknowledged yet counts as known from now on. */
      async checkChartConfirmation(): Promise<void> {
        const { healthRecord, requireChartConfirmation } = this.getState();
        this.setState({ historyFailure: null });
        try {
          const document = await this.getHealthDocument(healthRecord);
          if (!requireChartConfirmation || !document || document.confirmed_phh) return;
          await this.updateHealthDocument(healthRecord, ({ confirmed_phh, phh = {} }) =>
            confirmed_phh ? {} : { confirmed_phh: phh },
          );
        } catch (error) {
          const historyFailure = this.getErrorMessage(error);
          if (healthRecord?.id === this.getState('healthRecord')?.id) this.setState({ historyFailure });
        }
      }

      confirmChartModification(): void {
        const { healthRecord, healthDocument } = this.getState();
        if (!healthDocument) return;
        this.showConfirmModal({
          title: this.langTerm('acknowledge_health_records'),
          children: ({ ref }) => (
            <>
              {ref.renderMessage(this.langTerm('are_you_sure_acknowledge_health_record_change'))}
              {findChangedSections(healthDocument).map((name) => (
                <AdvancedText key={name} style={this.style('itemToConfirm')}>
                  {this.langTerm(name)}
                </AdvancedText>
              ))}
            </>
          ),
          onConfirm: () =>
            this.runHandler(() => this.runAction('saveChartModification', healthRecord, healthDocument.phh)),
        });
      }

      /** Of the history that was shown, and its patient: what has been added since is still to be acknowledged. */
      async saveChartModificationAction(
        healthRecord: ReturnType<this['getState']>['healthRecord'],
        confirmed_phh: HealthDocument['phh'] = {},
      ): Promise<void> {
        const confirmed_by_physician_id = this.getStore(({ state, selectors }) => selectors.getCurrentUserID(state));
        const change = { confirmed_at: new Date().toISOString(), confirmed_by_physician_id, confirmed_phh };
        await this.updateHealthDocument(healthRecord, change, { awaitingState: 'chartConfirmation' });
      }

      renderConfirmation(): ReactNode {
        const { requireChartConfirmation, healthDocument } = this.getState();
        if (!requireChartConfirmation || !healthDocument) return null;
        const { confirmed_at } = healthDocument;
        if (findChangedSections(healthDocument).length > 0) {
          return (
            <View style={this.style('footer')}>
              <Button
                caption={this.langTerm('confirm_hr_change')}
                eventID="chartConfirmationRequirement"
                waiting={this.isWaiting('chartConfirmation')}
                onPress={this.confirmChartModification}
              />
            </View>
          );
        }
        if (!confirmed_at) return null;
        const value = this.writeDate(confirmed_at, 'acknowledgement');
        return (
          <View style={this.style('footer')}>
            <AdvancedText style={this.style('confirmedAt')}>
              {this.langTerm('health_record_confirmed_at', { value })}
            </AdvancedText>
          </View>
        );
      }
    },
  PanelBase,
);
