import type { ReactNode } from 'react';
import { type Role, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { getTitledName } from '#/core/domain/users';
import type { HealthDocument } from '#/core/records/health-record';
import type { VisitRecord } from '#/core/records/visit';
import type { PressRecord } from '#/ui/toolkit/buttons/touchable/touchable';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { GenericRow, type GenericRowProps } from '#/ui/toolkit/lists/generic-row/generic-row';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { answerToText } from '#/ui/visits/visit-info-fragment/answered-questions';
import { visitHistoryRowStyles } from './visit-history-row-styles';

export interface VisitHistoryRowProps extends GenericRowProps {
  visit: VisitRecord;
  /** Shows a spinner in place of the reason. */
  waiting?: boolean;
  /** With the row's own properties, which may name what the host opens. */
  onSelect?: (selection: PressRecord & { section: VisitHistoryRowProps }) => unknown;
}

const getReason = (document: HealthDocument | undefined) => answerToText([document?.reason].flat()[0]?.response);

/** A past visit: its reason, when it was and with whom. */
export const VisitHistoryRow = componentFactory(
  'VisitHistoryRow',
  ({ Parent }) =>
    class VisitHistoryRow extends Parent {
      declare readonly props: VisitHistoryRowProps;
      override styleSheet = visitHistoryRowStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const { visit } = this.props;
        return {
          ...super.resolveState(args),
          visitHealthRecord: selectors.getVisitHealthRecord(state, visit),
          healthDocument: selectors.getVisitHealthRecord(state, visit)?.document,
          provider: selectors.getVisitProvider(state, visit),
        };
      }

      override componentMounting(): void {
        super.componentMounting();
        // Without its reason the row is still of use, and choosing it tries again.
        this.loadVisitPHI().catch(() => {});
      }

      loadVisitPHI(): Promise<HealthDocument | undefined> {
        return this.getHealthDocument(this.getState('visitHealthRecord'));
      }

      waitingOnData(): boolean {
        return Boolean(this.props.waiting) || this.isWaiting('data');
      }

      override getRowRole(): Role {
        return 'button';
      }

      override async onPress({ event }: PressRecord): Promise<void> {
        const { visit } = this.props;
        const document = await this.loadVisitPHI().catch(() => undefined);
        // The host may show another patient by now.
        if (!this.canUpdateState()) return;
        this.triggerAnalyticsEvent({
          action: 'selected',
          actionTarget: 'visit',
          targetType: 'row',
          value: visit.id,
          extraData: [visit.id, visit.patient_id],
        });
        await this.getStore(({ dispatch, actions }) =>
          dispatch(actions.updateSessionSelectedVisitCaption(getReason(document))),
        );
        await this.callProvidedCallback('onSelect', { event, section: this.props });
      }

      override render(): ReactNode {
        const { visit } = this.props;
        const { healthDocument, provider } = this.getState();
        const date = visit.completed_at || visit.scheduled_at || visit.submitted_at;
        return super.render(
          <>
            <Icon icon="notebook-paper" style={this.style('icon')} containerStyle={this.style('iconContainer')} />
            <View style={this.style('details')}>
              {this.waitingOnData() ? (
                <LoadingSpinner size="tiny" />
              ) : (
                <AdvancedText style={this.style('reason')}>{getReason(healthDocument)}</AdvancedText>
              )}
              <AdvancedText style={this.style('line')}>{date ? this.writeDate(date, 'calendarDay') : ''}</AdvancedText>
              <AdvancedText style={this.style('line')}>{getTitledName(provider)}</AdvancedText>
            </View>
          </>,
        );
      }
    },
  GenericRow,
);
