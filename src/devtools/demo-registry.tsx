import { View } from 'react-native';
import { CalculatorFragment } from '#/features/billing/calculator-fragment/calculator-fragment';
import { HelpFragment } from '#/ui/frame/help-fragment/help-fragment';
import { AudioMeter } from '#/ui/toolkit/indicators/audio-meter/audio-meter';
import { HeartLoading } from '#/ui/toolkit/indicators/heart-loading/heart-loading';
import type { DemoRenderer } from './demo-renderer';
import { renderAccountButtonsDemo, renderHTMLEditorDemo } from './renderers/account-demos';
import { renderCheckInPatientDemo } from './renderers/advocate-demo';
import { renderAvailabilitySwitchDemo } from './renderers/availability-switch-demo';
import { renderButtonBarDemo, renderPagerBarDemo, renderPagerDemo } from './renderers/bar-demos';
import { renderBillingPanelDemo, renderCreditCardPanelDemo } from './renderers/billing-demos';
import { renderButtonDemo } from './renderers/button-demo';
import { renderSelectableUserCardDemo, renderUserCardDemo } from './renderers/card-demos';
import { renderChartPanelDemo } from './renderers/chart-demo';
import { renderChatPanelDemo, renderTextChatDemo } from './renderers/chat-demos';
import { renderDateSelectorDemo, renderMonthlyCalendarDemo } from './renderers/date-demos';
import { renderFieldFormattersDemo } from './renderers/field-formatters-demo';
import { renderInsuranceFormDemo, renderInsurancePanelDemo } from './renderers/insurance-demo';
import { renderListDemo } from './renderers/list-demo';
import { renderModalDemo } from './renderers/modal-demo';
import { renderMultiPageDemo } from './renderers/multi-page-demo';
import { renderPatientProfileDemo } from './renderers/patient-profile-demo';
import { renderPersonalInfoDemo } from './renderers/personal-info-demo';
import { renderPopupMenuDemo } from './renderers/popup-menu-demo';
import { renderPrescriptionPanelDemo, renderSupplyPanelDemo } from './renderers/prescribing-demos';
import { renderRowsDemo } from './renderers/rows-demo';
import {
  renderAvailabilityCalendarDemo,
  renderEventCalendarDemo,
  renderSchedulerDemo,
} from './renderers/scheduling-demos';
import { renderSectionsDemo, renderTableViewDemo, renderTooltipDemo } from './renderers/toolkit-demos';
import { renderVerbiageDemo } from './renderers/verbiage-demo';
import {
  renderAttachmentsPanelDemo,
  renderPharmacyDemo,
  renderPharmacyMapDemo,
  renderScheduledVisitsDemo,
} from './renderers/visit-demos';
import { renderVisitDetailsDemo } from './renderers/visit-details-demo';
import { renderFunFactsDemo, renderQuickVisitCardDemo, renderResourcesPanelDemo } from './renderers/workspace-demos';

/** What the misc demo page offers, by name. */
export const DEMO_REGISTRY = new Map<string, DemoRenderer>([
  ['AccountButtons', renderAccountButtonsDemo],
  ['AdvocateCheckInPatientPanel', renderCheckInPatientDemo],
  ['AttachmentsPanel', renderAttachmentsPanelDemo],
  [
    'AudioMeter',
    () => (
      <View style={{ height: 120, flexDirection: 'row' }}>
        <AudioMeter audioLevel={20} />
      </View>
    ),
  ],
  ['AvailabilityCalendar', renderAvailabilityCalendarDemo],
  ['AvailabilitySwitch', renderAvailabilitySwitchDemo],
  ['BillingPanel', renderBillingPanelDemo],
  ['Button', renderButtonDemo],
  ['ButtonBar', renderButtonBarDemo],
  ['CalculatorFragment', () => <CalculatorFragment />],
  ['ChartPanel', renderChartPanelDemo],
  ['ChatPanel', renderChatPanelDemo],
  ['CreditCardPanel', renderCreditCardPanelDemo],
  ['EventCalendar', renderEventCalendarDemo],
  ['FieldFormatters', renderFieldFormattersDemo],
  ['FunFacts', renderFunFactsDemo],
  [
    'HeartLoading',
    () => (
      <View style={{ height: 400 }}>
        <HeartLoading />
      </View>
    ),
  ],
  ['HTMLEditor', renderHTMLEditorDemo],
  ['HelpFragment', () => <HelpFragment />],
  ['InsuranceForm', renderInsuranceFormDemo],
  ['InsurancePanel', renderInsurancePanelDemo],
  ['List', renderListDemo],
  ['Modal', renderModalDemo],
  ['MonthlyCalendar', renderMonthlyCalendarDemo],
  ['MultiPageContainer', renderMultiPageDemo],
  ['Pager', renderPagerDemo],
  ['PagerBar', renderPagerBarDemo],
  ['PatientProfilePanel', renderPatientProfileDemo],
  ['PersonalInfoForm', renderPersonalInfoDemo],
  ['Pharmacy', renderPharmacyDemo],
  ['PharmacySearchMap', renderPharmacyMapDemo],
  ['PopupMenu', renderPopupMenuDemo],
  ['PrescriptionPanel', renderPrescriptionPanelDemo],
  ['QuickVisitCard', renderQuickVisitCardDemo],
  ['ResourcesPanel', renderResourcesPanelDemo],
  ['Rows', renderRowsDemo],
  ['ScheduledVisits', renderScheduledVisitsDemo],
  ['Scheduler', renderSchedulerDemo],
  ['ScrollableDateSelector', renderDateSelectorDemo],
  ['Sections', renderSectionsDemo],
  ['SelectableUserCard', renderSelectableUserCardDemo],
  ['SupplyPanel', renderSupplyPanelDemo],
  ['TableView', renderTableViewDemo],
  ['TextChat', renderTextChatDemo],
  ['Tooltip', renderTooltipDemo],
  ['UserCard', renderUserCardDemo],
  ['VerbiageDemo', renderVerbiageDemo],
  ['VisitDetailsPanel', renderVisitDetailsDemo],
]);
