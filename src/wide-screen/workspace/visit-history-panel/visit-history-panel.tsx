import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { VisitRecord } from '#/core/records/visit';
import { SessionEndedError } from '#/core/session-ended-error';
import { ChartFragment } from '#/features/chart/chart-fragment/chart-fragment';
import {
  PrescriptionFragment,
  type PrescriptionLists,
} from '#/features/prescribing/prescription-fragment/prescription-fragment';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { PanelBase, type PanelProps } from '#/ui/toolkit/layout/panel-base/panel-base';
import { LoadFailure } from '#/ui/toolkit/lists/load-failure/load-failure';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { AttachmentsFragment } from '#/ui/visits/attachments-fragment/attachments-fragment';
import { VisitInfoFragment } from '#/ui/visits/visit-info-fragment/visit-info-fragment';
import { visitHistoryPanelStyles } from './visit-history-panel-styles';

export interface VisitHistoryPanelProps extends PanelProps {
  /** The current visit unless given. */
  visit?: VisitRecord;
}

const NO_PRESCRIPTIONS: PrescriptionLists = { savedPrescription: [], submittedPrescription: [] };

interface OwnState {
  /** Null until they are there. */
  prescriptions: PrescriptionLists | null;
  loadFailure: string | null;
}

/** All that is on record of one past visit, to read. It leaves the session's visit as it is. */
export const VisitHistoryPanel = componentFactory(
  'VisitHistoryPanel',
  ({ Parent }) =>
    class VisitHistoryPanel extends Parent {
      declare readonly props: VisitHistoryPanelProps;
      override styleSheet = visitHistoryPanelStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const visit = this.props.visit ?? selectors.getCurrentVisit(state);
        return {
          ...super.resolveState(args),
          ...this.getState<OwnState>({ prescriptions: null, loadFailure: null }),
          visit,
          visitID: visit?.id,
          healthRecord: selectors.getVisitHealthRecord(state, visit),
          chargedPrice: selectors.getVisitChargedPrice(state, visit),
        };
      }

      onStateUpdated_visitID(): void {
        this.runHandler(this.loadVisit);
      }

      async loadVisit(): Promise<void> {
        const { visitID } = this.getState();
        this.setState({ prescriptions: null, loadFailure: null });
        try {
          await this.waitOn('data', () =>
            Promise.all([
              this.getHealthDocument(this.getState('healthRecord'), { awaitingState: false }),
              this.getPrescriptionsByVisitIDAction(),
            ]),
          );
        } catch (error) {
          if (error instanceof SessionEndedError || visitID !== this.getState('visitID')) return;
          this.setState({ loadFailure: this.getErrorMessage(error) });
        }
      }

      async getPrescriptionsByVisitIDAction(): Promise<void> {
        const { id: visitID, patient_id: patientID, practice_id: practiceID } = this.getState('visit') ?? {};
        const isKnown = visitID && patientID && practiceID;
        const answer =
          isKnown && (await this.ombrixAPI('getPrescriptionsByVisitID', { visitID, patientID, practiceID }));
        if (visitID !== this.getState('visitID')) return;
        this.setState({ prescriptions: answer ? answer.visit.prescription : NO_PRESCRIPTIONS });
      }

      private renderSection(caption: string, content: ReactNode, date?: string): ReactNode {
        return (
          <View style={this.style('section')}>
            <View style={this.style('heading')}>
              <AdvancedText role="heading" style={this.style('headingText')}>
                {caption}
              </AdvancedText>
              {date ? <AdvancedText style={this.style('headingDate')}>{date}</AdvancedText> : null}
            </View>
            {typeof content === 'string' ? <AdvancedText style={this.style('text')}>{content}</AdvancedText> : content}
          </View>
        );
      }

      override renderLoadingSpinner(): ReactNode {
        return null;
      }

      override render(): ReactNode {
        const { visit, chargedPrice, prescriptions, loadFailure } = this.getState();
        if (!visit) return null;
        if (loadFailure) return super.render(<LoadFailure message={loadFailure} onRetry={this.loadVisit} />);
        if (!prescriptions || this.isWaiting('data'))
          return super.render(<LoadingSpinner size="large" containerStyle={this.style('spinner')} />);
        return super.render(
          <>
            {this.renderSection(
              this.langTerm('visit_details'),
              <VisitInfoFragment visit={visit} hideRating />,
              visit.created_at ? this.writeDate(visit.created_at, 'visitDay') : '',
            )}
            {this.renderSection(this.langTerm('attachments'), <AttachmentsFragment visit={visit} viewOnly />)}
            {this.renderSection(
              this.langTerm('chart'),
              <ChartFragment key={visit.id} visit={visit} viewOnly showChiefComplaint={false} />,
            )}
            {this.renderSection(
              this.langTerm('eprescribe'),
              <PrescriptionFragment lists={prescriptions} showTitle={false} viewOnly simpleView />,
            )}
            {this.renderSection(this.langTerm('payments'), chargedPrice || this.langTerm('visit_not_charged'))}
            {this.renderSection(
              this.langTerm('chat'),
              this.langTerm(visit.chat_session_id ? 'download_visit_summary' : 'chat_was_not_utilized'),
            )}
          </>,
        );
      }
    },
  PanelBase,
);
