import type { ReactNode } from 'react';
import { ScrollView, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { isHistoricalVisit } from '#/core/domain/visit-states';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import { toCamelCase } from '#/core/utils/text';
import { PersonalInfoPanel } from '#/features/account/personal-info-panel/personal-info-panel';
import {
  CurrentConditionsMedicalInfoPanel,
  FamilyHistoryMedicalInfoPanel,
  MedicalProceduresMedicalInfoPanel,
  MedicalQuestionnaireMedicalInfoPanel,
  MedicationAllergiesMedicalInfoPanel,
  MedicationsMedicalInfoPanel,
  OtherAllergiesMedicalInfoPanel,
} from '#/features/history/medical-info-panels/medical-info-panels';
import { InsurancePanel } from '#/features/insurance/insurance-panel/insurance-panel';
import { reload } from '#/store/reload';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { SideBarRow, type SideBarSection } from '../side-bar-row/side-bar-row';
import { VisitHistoryPanel } from '../visit-history-panel/visit-history-panel';
import { isHistoryEmpty } from './acknowledged-history';
import { AcknowledgementLayer } from './acknowledgement-layer';
import { patientProfilePanelStyles } from './patient-profile-panel-styles';

const LATEST_VISITS = 3;
const HEALTH_RECORDS = 2;
const HEALTH_RECORD_ITEMS = ['allergies', 'medications', 'conditions', 'procedures', 'family_history', 'questions'];
const NO_BUTTONS = [] as const;
/** The patient's card beside the panel has these. */
const HIDDEN_FIELDS = { first_name: 0, middle_name: 0, last_name: 0, email: 0, phone_cell: 0 };

const HISTORY_PANELS = [
  OtherAllergiesMedicalInfoPanel,
  MedicationAllergiesMedicalInfoPanel,
  MedicationsMedicalInfoPanel,
  CurrentConditionsMedicalInfoPanel,
  MedicalProceduresMedicalInfoPanel,
  FamilyHistoryMedicalInfoPanel,
  MedicalQuestionnaireMedicalInfoPanel,
];

interface OwnState {
  /** Its panel stands in place of the list. */
  selectedSection: SideBarSection | null;
  expandedSectionIndex: number;
}

const NOTHING_OPEN: OwnState = { selectedSection: null, expandedSectionIndex: -1 };

/** One patient as staff see them: information, insurance, health history and past visits. */
export const PatientProfilePanel = componentFactory(
  'PatientProfilePanel',
  ({ Parent }) =>
    class PatientProfilePanel extends Parent {
      override styleSheet = patientProfilePanelStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const { patient } = this.props;
        return {
          ...super.resolveState(args),
          ...this.getState(NOTHING_OPEN),
          visitHistory: selectors.getPatientVisitHistory(state, patient),
          visitCaption: selectors.getSelectedVisitCaption(state),
          hasInsurance: Boolean(selectors.practiceAcceptsInsurance(state)),
          hasHealthRecords: selectors.isHealthRecordRequired(state, HEALTH_RECORD_ITEMS, true),
        };
      }

      onPropUpdated_patient(patient: UserRecord, former: UserRecord | undefined, initial: boolean): void {
        if (!initial && patient.id === former?.id) return;
        if (!initial) this.setState(NOTHING_OPEN);
        // Each shows its own failure, or leaves the list as it was.
        this.runNamedAction('getPatientVisitHistory', patient.id).catch(() => {});
        this.delay(() => this.checkChartConfirmation(), 0, 'checkChartConfirmation');
      }

      async getPatientVisitHistoryAction(patientID: ID | undefined): Promise<void> {
        if (!patientID) return;
        const filters = { patient_id: patientID, limit: LATEST_VISITS, status: 'completed' };
        const answer = await reload(this, async () => ({ ...(await this.ombrixAPI('getVisits', { filters })) }));
        const records = this.getStore(({ state, selectors }) =>
          answer.visits.map((visit) => selectors.getVisitHealthRecord(state, visit)),
        );
        // A visit without its reason is still worth a row.
        await Promise.allSettled(
          records.map((record) => this.getHealthDocument(record, { awaitingState: 'visitHistory' })),
        );
      }

      getVisitHistoryItems(): SideBarSection[] {
        const visits = this.getState('visitHistory').filter((visit) => isHistoricalVisit(visit));
        if (visits.length === 0) {
          return [{ type: 'MessageRow', icon: 'meeting', caption: this.langTerm('patient_has_no_previous_visits') }];
        }
        if (this.isWaiting('visitHistory')) return [{ type: 'MessageRow', caption: '', waiting: true }];
        const parentCaption = this.langTerm('visit_history');
        return visits.map((visit) => ({
          type: 'VisitHistoryRow',
          caption: '',
          parentCaption,
          visit,
          panel: <VisitHistoryPanel key={visit.id} visit={visit} />,
        }));
      }

      getHealthRecordItems(): SideBarSection[] {
        const { healthRecord, healthDocument, historyFailure } = this.getState();
        // Until it is there, nobody may read that the patient has told of no allergies.
        if (healthRecord?.vaultID && healthRecord.id && !healthDocument) {
          return [{ type: 'MessageRow', caption: historyFailure ?? '', waiting: !historyFailure }];
        }
        if (isHistoryEmpty(healthDocument?.phh)) {
          const caption = this.langTerm('patient_profile_incomplete');
          return [{ type: 'MessageRow', icon: 'health-records-folder', caption }];
        }
        const { patient } = this.props;
        return HISTORY_PANELS.map((HistoryPanel) => {
          const { icon, captionTerm } = HistoryPanel.getComponentClass().descriptor;
          return {
            icon,
            caption: this.langTerm(captionTerm),
            testID: toCamelCase(captionTerm),
            parent: 'healthRecord',
            parentCaption: this.langTerm('health_records'),
            panel: <HistoryPanel patient={patient} onUpdate={this.checkChartConfirmation} />,
          };
        });
      }

      getPanelSections(): (SideBarSection | false)[] {
        const { patient } = this.props;
        const { hasInsurance, hasHealthRecords } = this.getState();
        return [
          {
            icon: 'profile-card',
            caption: this.langTerm('personal_info'),
            testID: 'personalInfo',
            panel: (
              <PersonalInfoPanel user={patient} buttons={NO_BUTTONS} columns={1} viewOnly colSpans={HIDDEN_FIELDS} />
            ),
          },
          hasInsurance && {
            icon: 'shield',
            caption: this.langTerm('insurance'),
            testID: 'insurance',
            panel: <InsurancePanel user={patient} buttons={NO_BUTTONS} columns={1} viewOnly showEmptyState />,
          },
          hasHealthRecords && {
            icon: 'health-records',
            caption: this.langTerm('health_records'),
            testID: 'healthRecords',
            items: this.getHealthRecordItems(),
          },
          {
            icon: 'reverse-clock',
            caption: this.langTerm('visit_history'),
            testID: 'visitHistory',
            items: this.getVisitHistoryItems(),
          },
        ];
      }

      onSelectSection({ section }: { section: SideBarSection }): void {
        if (section.panel) this.setState({ selectedSection: section });
      }

      onBack(): void {
        const isHealthRecord = this.getState('selectedSection')?.parent === 'healthRecord';
        this.setState({ selectedSection: null, expandedSectionIndex: isHealthRecord ? HEALTH_RECORDS : -1 });
      }

      /** False leaves it to the `expanded` property: one section at a time is open. */
      onExpandChange(index: number): false {
        this.setState(({ expandedSectionIndex }) => ({
          expandedSectionIndex: expandedSectionIndex === index ? -1 : index,
        }));
        return false;
      }

      renderCaption(caption: string | null | undefined): ReactNode {
        if (!caption) return null;
        return (
          <>
            <Icon icon="chevron-right" style={this.style('breadcrumbIcon')} />
            <AdvancedText style={this.style('breadcrumb')}>{caption}</AdvancedText>
          </>
        );
      }

      private renderHeader(): ReactNode {
        const { selectedSection, visitCaption } = this.getState();
        const profile = this.langTerm('patient_profile');
        const title = selectedSection?.parentCaption || selectedSection?.caption || profile;
        return (
          <>
            <View style={this.style('captionRow')}>
              {this.renderTitle({ title })}
              {selectedSection && (
                <IconButton
                  icon="arrow-back"
                  caption={this.langTerm('panel_back')}
                  eventID="panelBack"
                  testID="panelBack"
                  size={10}
                  onPress={this.onBack}
                />
              )}
            </View>
            {selectedSection && (
              <View style={this.style('breadcrumbs')}>
                <AdvancedText style={this.style('breadcrumb')}>{profile}</AdvancedText>
                {this.renderCaption(selectedSection.parentCaption)}
                {this.renderCaption(selectedSection.caption)}
                {this.renderCaption(visitCaption)}
              </View>
            )}
          </>
        );
      }

      private renderSections(): ReactNode {
        const { expandedSectionIndex } = this.getState();
        return (
          <View role="tree" aria-label={this.langTerm('patient_profile')}>
            {this.getPanelSections().map(
              (section, index) =>
                section && (
                  <SideBarRow
                    key={section.testID}
                    {...section}
                    index={index}
                    expanded={!section.panel && index === expandedSectionIndex}
                    onSelect={this.onSelectSection}
                    onExpandChange={() => this.onExpandChange(index)}
                  />
                ),
            )}
          </View>
        );
      }

      override render(): ReactNode {
        const { selectedSection } = this.getState();
        return super.render(
          <>
            {this.renderHeader()}
            <ScrollView style={this.style('content')} keyboardShouldPersistTaps="handled">
              {selectedSection?.panel ?? this.renderSections()}
            </ScrollView>
            {!selectedSection && this.renderConfirmation()}
          </>,
        );
      }
    },
  AcknowledgementLayer,
);
