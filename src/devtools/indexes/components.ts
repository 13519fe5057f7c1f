import { Image, ScrollView, TouchableHighlight, TouchableOpacity, TouchableWithoutFeedback } from 'react-native';
import { BioGenerator } from '#/features/account/biography/bio-generator';
import { MyBioPanel } from '#/features/account/biography/my-bio-panel';
import { UserBio } from '#/features/account/biography/user-bio';
import { MyAccountPanel } from '#/features/account/my-account/my-account-panel';
import { NotificationsPanel } from '#/features/account/notifications/notifications-panel';
import { PersonalInfoPanel } from '#/features/account/personal-info-panel/personal-info-panel';
import { PracticeInfoForm } from '#/features/account/practice-info-panel/practice-info-form';
import { PracticeInfoPanel } from '#/features/account/practice-info-panel/practice-info-panel';
import { ReportsPanel } from '#/features/account/reports/reports-panel';
import { SectionHeading } from '#/features/account/section-heading';
import { SettingsPanel } from '#/features/account/settings/settings-panel';
import { AdvocateAddPatientPanel } from '#/features/advocate/advocate-add-patient-panel/advocate-add-patient-panel';
import { AdvocatePatientPanel } from '#/features/advocate/advocate-patient-panel/advocate-patient-panel';
import { BillingFragment } from '#/features/billing/billing-fragment/billing-fragment';
import { BillingSkipChargingFragment } from '#/features/billing/billing-skip-charging-fragment/billing-skip-charging-fragment';
import { CalculatorFragment } from '#/features/billing/calculator-fragment/calculator-fragment';
import { CreditCardPanel } from '#/features/billing/credit-card-panel/credit-card-panel';
import { ChartFragment } from '#/features/chart/chart-fragment/chart-fragment';
import { TemplateForm } from '#/features/chart/template-form/template-form';
import { PracticeRow } from '#/features/enrollment/practice-row/practice-row';
import { SpecialtyRow } from '#/features/enrollment/specialty-row/specialty-row';
import { AddAttendeeForm } from '#/features/guests/add-attendee-form/add-attendee-form';
import { AttendeeRow } from '#/features/guests/attendee-row/attendee-row';
import { VisitAttendeesHistoryPanel } from '#/features/guests/visit-attendees-history-panel/visit-attendees-history-panel';
import { VisitAttendeesPanel } from '#/features/guests/visit-attendees-panel/visit-attendees-panel';
import { MedicalChartFragment } from '#/features/history/medical-chart-fragment/medical-chart-fragment';
import {
  AllergiesMedicalInfoPanel,
  CurrentConditionsMedicalInfoPanel,
  FamilyHistoryMedicalInfoPanel,
  MedicalProceduresMedicalInfoPanel,
  MedicalQuestionnaireMedicalInfoPanel,
  MedicationAllergiesMedicalInfoPanel,
  MedicationsMedicalInfoPanel,
  OtherAllergiesMedicalInfoPanel,
} from '#/features/history/medical-info-panels/medical-info-panels';
import { MiscQuestionsForm } from '#/features/history/misc-questions-form/misc-questions-form';
import { SelectableItemsList } from '#/features/history/selectable-items-list/selectable-items-list';
import { InsuranceForm } from '#/features/insurance/insurance-form/insurance-form';
import { InsurancePanel } from '#/features/insurance/insurance-panel/insurance-panel';
import { PharmacySearchFragment } from '#/features/pharmacy/pharmacy-search-fragment/pharmacy-search-fragment';
import { PharmacySearchList } from '#/features/pharmacy/pharmacy-search-list/pharmacy-search-list';
import { PharmacySearchPanel } from '#/features/pharmacy/pharmacy-search-panel/pharmacy-search-panel';
import { PrescriptionForm } from '#/features/prescribing/prescription-form/prescription-form';
import { PrescriptionFragment } from '#/features/prescribing/prescription-fragment/prescription-fragment';
import { PrescriptionRow } from '#/features/prescribing/prescription-row/prescription-row';
import { AddRow } from '#/features/request/add-row';
import { NoProviders } from '#/features/request/no-providers/no-providers';
import { ProviderFilterBar } from '#/features/request/provider-filter-bar/provider-filter-bar';
import { VisitPriceRow } from '#/features/request/visit-price-row/visit-price-row';
import { AvailabilityPanel } from '#/features/scheduling/availability-panel/availability-panel';
import { AvailabilityCalendar } from '#/features/scheduling/calendars/availability-calendar/availability-calendar';
import { EventCalendar } from '#/features/scheduling/calendars/event-calendar/event-calendar';
import { ProviderCalendar } from '#/features/scheduling/calendars/provider-calendar';
import { TimeGrid } from '#/features/scheduling/calendars/time-grid/time-grid';
import { ScheduleListPanel } from '#/features/scheduling/schedule-list-panel/schedule-list-panel';
import { ScheduleVisitPanel } from '#/features/scheduling/schedule-visit-panel/schedule-visit-panel';
import { ScheduleVisitSidebarPanel } from '#/features/scheduling/schedule-visit-sidebar-panel/schedule-visit-sidebar-panel';
import { Scheduler } from '#/features/scheduling/scheduler/scheduler';
import { SchedulerFragment } from '#/features/scheduling/scheduler-fragment/scheduler-fragment';
import { VideoChatOpenTok } from '#/features/video/video-chat/opentok/video-chat-opentok';
import { VideoChatBase } from '#/features/video/video-chat/video-chat-base/video-chat-base';
import { OpenTokVideoPublisherView } from '#/features/video/views/opentok/opentok-video-publisher-view';
import { OpenTokVideoSessionView } from '#/features/video/views/opentok/opentok-video-session-view';
import { OpenTokVideoSubscriberView } from '#/features/video/views/opentok/opentok-video-subscriber-view';
import { VideoPublisherView } from '#/features/video/views/video-publisher-view';
import { VideoSessionView } from '#/features/video/views/video-session-view';
import { VideoSubscriberView } from '#/features/video/views/video-subscriber-view';
import { VideoViewBase } from '#/features/video/views/video-view-base';
import { CompletedVisitsPanel } from '#/features/workspace/completed-visits-panel/completed-visits-panel';
import { PatientRowPanel } from '#/features/workspace/patient-row-panel/patient-row-panel';
import { PatientsPanel } from '#/features/workspace/patients-panel/patients-panel';
import { WaitingRoomPanel } from '#/features/workspace/waiting-room-panel/waiting-room-panel';
import { BaseCalendar } from '#/ui/fields/calendars/base-calendar';
import { CalendarRow } from '#/ui/fields/calendars/calendar-row/calendar-row';
import { MonthlyCalendar } from '#/ui/fields/calendars/monthly-calendar/monthly-calendar';
import { ScrollableDateSelector } from '#/ui/fields/calendars/scrollable-date-selector/scrollable-date-selector';
import { DynamicFieldList } from '#/ui/fields/dynamic-field-list/dynamic-field-list';
import { FilterBar } from '#/ui/fields/filter-bar/filter-bar';
import { Form } from '#/ui/fields/form/form';
import { VisitTypeRow } from '#/ui/fields/visit-type-row/visit-type-row';
import { AuthPageHeader } from '#/ui/frame/auth-page-header/auth-page-header';
import { HeaderBar } from '#/ui/frame/header-bar/header-bar';
import { HelpFragment } from '#/ui/frame/help-fragment/help-fragment';
import { Logo } from '#/ui/frame/logo/logo';
import { HeaderSlot } from '#/ui/frame/navigator/header-slot';
import { Navigator } from '#/ui/frame/navigator/navigator';
import { SceneContainer } from '#/ui/frame/navigator/scene-container';
import { Scene } from '#/ui/frame/scene/scene';
import { SideBarContent } from '#/ui/frame/side-bar/side-bar-content';
import { SideMenuContent } from '#/ui/frame/side-menu-content/side-menu-content';
import { TestModeOverlay } from '#/ui/frame/test-mode-overlay/test-mode-overlay';
import { AddDependentButton } from '#/ui/people/add-dependent-button/add-dependent-button';
import { AvailabilitySwitch } from '#/ui/people/availability-switch/availability-switch';
import { InsuranceValidationStatus } from '#/ui/people/insurance-validation-status/insurance-validation-status';
import { PatientRow } from '#/ui/people/patient-row/patient-row';
import { PatientRowBase } from '#/ui/people/patient-row-base/patient-row-base';
import { PersonalInfoForm } from '#/ui/people/personal-info-form/personal-info-form';
import { ProviderRow } from '#/ui/people/provider-row/provider-row';
import { UserAvatar } from '#/ui/people/user-avatar/user-avatar';
import { UserCard } from '#/ui/people/user-card/user-card';
import { UserCardBase } from '#/ui/people/user-card/user-card-base';
import { UserInfo } from '#/ui/people/user-info/user-info';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { ButtonBar } from '#/ui/toolkit/buttons/button-bar/button-bar';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { Link } from '#/ui/toolkit/buttons/link/link';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { Touchable } from '#/ui/toolkit/buttons/touchable/touchable';
import { AudioMeter } from '#/ui/toolkit/indicators/audio-meter/audio-meter';
import { HeartLoading } from '#/ui/toolkit/indicators/heart-loading/heart-loading';
import { Belated } from '#/ui/toolkit/indicators/loading-spinner/belated';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { NotificationExclamationBubble } from '#/ui/toolkit/indicators/notification-exclamation-bubble/notification-exclamation-bubble';
import { NotificationNumberBubble } from '#/ui/toolkit/indicators/notification-number-bubble/notification-number-bubble';
import { AboveKeyboard } from '#/ui/toolkit/layout/above-keyboard/above-keyboard';
import { Background } from '#/ui/toolkit/layout/background/background';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { ContextProvider } from '#/ui/toolkit/layout/context-provider/context-provider';
import { Coverable } from '#/ui/toolkit/layout/coverable/coverable';
import { DetailsInfoSection } from '#/ui/toolkit/layout/details-info-section/details-info-section';
import { Drawer } from '#/ui/toolkit/layout/drawer/drawer';
import { GenericSection } from '#/ui/toolkit/layout/generic-section/generic-section';
import { LayoutContainer } from '#/ui/toolkit/layout/layout-container/layout-container';
import { MultiPageContainer } from '#/ui/toolkit/layout/multi-page-container/multi-page-container';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';
import { Pager } from '#/ui/toolkit/layout/pager/pager';
import { PagerBar } from '#/ui/toolkit/layout/pager-bar/pager-bar';
import { PanelBase } from '#/ui/toolkit/layout/panel-base/panel-base';
import { Slate } from '#/ui/toolkit/layout/slate/slate';
import { TableView } from '#/ui/toolkit/layout/table-view/table-view';
import { ExpandableRow } from '#/ui/toolkit/lists/expandable-row/expandable-row';
import { GenericRow } from '#/ui/toolkit/lists/generic-row/generic-row';
import { List } from '#/ui/toolkit/lists/list/list';
import { LoadFailure } from '#/ui/toolkit/lists/load-failure/load-failure';
import { MessageRow } from '#/ui/toolkit/lists/message-row/message-row';
import { ModalLayer } from '#/ui/toolkit/overlays/modal-manager/modal-layer';
import { ModalManager } from '#/ui/toolkit/overlays/modal-manager/modal-manager';
import { Overlay } from '#/ui/toolkit/overlays/overlay/overlay';
import { Paper } from '#/ui/toolkit/overlays/paper/paper';
import { PaperView } from '#/ui/toolkit/overlays/paper/paper-view';
import { Popup } from '#/ui/toolkit/overlays/popup/popup';
import { PopupMenu } from '#/ui/toolkit/overlays/popup-menu/popup-menu';
import { PopupMenuItem } from '#/ui/toolkit/overlays/popup-menu/popup-menu-item';
import { Toast } from '#/ui/toolkit/overlays/toast/toast';
import { Tooltip } from '#/ui/toolkit/overlays/tooltip/tooltip';
import { TransitionGroup } from '#/ui/toolkit/overlays/transition-group/transition-group';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { PhotoView } from '#/ui/toolkit/pictures/photo-view/photo-view';
import { ZoomableImage } from '#/ui/toolkit/pictures/zoomable-image/zoomable-image';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { HTMLEditor } from '#/ui/toolkit/text/html-editor/html-editor';
import { VerbiageView } from '#/ui/toolkit/text/verbiage-view/verbiage-view';
import { Attachment } from '#/ui/visits/attachment/attachment';
import { AttachmentsFragment } from '#/ui/visits/attachments-fragment/attachments-fragment';
import { NoPharmacyView } from '#/ui/visits/no-pharmacy-view/no-pharmacy-view';
import { pharmacyNameFormatter } from '#/ui/visits/pharmacy-row/pharmacy-name';
import { PharmacyRow } from '#/ui/visits/pharmacy-row/pharmacy-row';
import { RequestVisitButton } from '#/ui/visits/request-visit-button/request-visit-button';
import { VisitAttendeesFragment } from '#/ui/visits/visit-attendees-fragment/visit-attendees-fragment';
import { VisitInfoFragment } from '#/ui/visits/visit-info-fragment/visit-info-fragment';
import { VisitRow } from '#/ui/visits/visit-row/visit-row';
import { VisitViewPanel } from '#/ui/visits/visit-view-panel/visit-view-panel';
import { AdvocateCheckInPatientPanel } from '#/wide-screen/advocate/advocate-checkin-patient-panel/advocate-checkin-patient-panel';
import { BillingPanel } from '#/wide-screen/billing/billing-panel/billing-panel';
import { ChartPanel } from '#/wide-screen/chart/chart-panel/chart-panel';
import { ChatPanel } from '#/wide-screen/chat/chat-panel/chat-panel';
import { TextChat } from '#/wide-screen/chat/text-chat/text-chat';
import { AccountTitleButton } from '#/wide-screen/frame/account-title-button/account-title-button';
import { PatientAccountTitleButton } from '#/wide-screen/frame/patient-account-title-button/patient-account-title-button';
import { UserProfileButton } from '#/wide-screen/frame/user-profile-button/user-profile-button';
import { SelectableUserCard } from '#/wide-screen/people/selectable-user-card/selectable-user-card';
import { PharmacySearchMap } from '#/wide-screen/pharmacy/pharmacy-search-map/pharmacy-search-map';
import { MedicationPanel } from '#/wide-screen/prescribing/medication-panel/medication-panel';
import { PrescriptionListPanel } from '#/wide-screen/prescribing/prescription-list-panel/prescription-list-panel';
import { PrescriptionPanel } from '#/wide-screen/prescribing/prescription-panel/prescription-panel';
import { SupplyPanel } from '#/wide-screen/prescribing/supply-panel/supply-panel';
import { AttachmentsPanel } from '#/wide-screen/visits/attachments-panel/attachments-panel';
import { ScheduledVisits } from '#/wide-screen/visits/scheduled-visits/scheduled-visits';
import { VisitDetailsPanel } from '#/wide-screen/visits/visit-details-panel/visit-details-panel';
import { FunFacts } from '#/wide-screen/workspace/fun-facts/fun-facts';
import { PatientProfilePanel } from '#/wide-screen/workspace/patient-profile-panel/patient-profile-panel';
import { QuickVisitCard } from '#/wide-screen/workspace/quick-visit-card/quick-visit-card';
import { ResourcesPanel } from '#/wide-screen/workspace/resources-panel/resources-panel';
import { SideBarRow } from '#/wide-screen/workspace/side-bar-row/side-bar-row';
import { VisitHistoryPanel } from '#/wide-screen/workspace/visit-history-panel/visit-history-panel';
import { VisitHistoryRow } from '#/wide-screen/workspace/visit-history-row/visit-history-row';
import { ComponentStyles } from './component-styles';
import { Fields } from './fields';

/** Every component and its style sheet by name. It loads them all, so the app imports from their own modules. */
export const Components = {
  AccountTitleButton,
  PatientAccountTitleButton,
  UserProfileButton,
  ReportsPanel,
  UserBio,
  MyBioPanel,
  BioGenerator,
  HTMLEditor,
  NotificationsPanel,
  MyAccountPanel,
  PracticeInfoPanel,
  PracticeInfoForm,
  PersonalInfoPanel,
  SettingsPanel,
  SectionHeading,
  AddAttendeeForm,
  AddRow,
  AdvocateAddPatientPanel,
  AdvocateCheckInPatientPanel,
  AdvocatePatientPanel,
  AttendeeRow,
  AvailabilityCalendar,
  AvailabilityPanel,
  EventCalendar,
  Fields,
  ...Fields,
  ...ComponentStyles,
  Image,
  ProviderCalendar,
  ScheduleListPanel,
  ScheduleVisitPanel,
  ScheduleVisitSidebarPanel,
  Scheduler,
  SchedulerFragment,
  ScrollView,
  SideBarContent,
  TimeGrid,
  TouchableHighlight,
  AllergiesMedicalInfoPanel,
  CurrentConditionsMedicalInfoPanel,
  FamilyHistoryMedicalInfoPanel,
  MedicalChartFragment,
  MedicalProceduresMedicalInfoPanel,
  MedicalQuestionnaireMedicalInfoPanel,
  MedicationAllergiesMedicalInfoPanel,
  MedicationsMedicalInfoPanel,
  MiscQuestionsForm,
  OtherAllergiesMedicalInfoPanel,
  SelectableItemsList,
  TouchableOpacity,
  TouchableWithoutFeedback,
  AdvancedText,
  Attachment,
  AttachmentsFragment,
  AttachmentsPanel,
  AudioMeter,
  AuthPageHeader,
  AddDependentButton,
  AvailabilitySwitch,
  AboveKeyboard,
  Background,
  BaseCalendar,
  Belated,
  BillingFragment,
  BillingPanel,
  BillingSkipChargingFragment,
  Button,
  ButtonBar,
  CalculatorFragment,
  CalendarRow,
  ChartFragment,
  ChartPanel,
  ChatPanel,
  CompletedVisitsPanel,
  ContainerView,
  ContextProvider,
  Coverable,
  CreditCardPanel,
  DetailsInfoSection,
  Drawer,
  DynamicFieldList,
  ExpandableRow,
  FilterBar,
  Form,
  GenericRow,
  GenericSection,
  HeaderBar,
  HeaderSlot,
  HeartLoading,
  HelpFragment,
  Icon,
  IconButton,
  InsuranceForm,
  InsurancePanel,
  InsuranceValidationStatus,
  LayoutContainer,
  Link,
  List,
  LoadFailure,
  LoadingSpinner,
  Logo,
  MedicationPanel,
  MessageRow,
  ModalLayer,
  ModalManager,
  MonthlyCalendar,
  MultiPageContainer,
  NavigationButtons,
  Navigator,
  NoPharmacyView,
  NoProviders,
  NotificationExclamationBubble,
  NotificationNumberBubble,
  OpenTokVideoPublisherView,
  OpenTokVideoSessionView,
  OpenTokVideoSubscriberView,
  Overlay,
  PageHeader,
  Pager,
  PagerBar,
  PanelBase,
  Paper,
  PaperView,
  PatientProfilePanel,
  PatientRow,
  PatientRowBase,
  PatientRowPanel,
  PatientsPanel,
  PersonalInfoForm,
  PharmacyRow,
  PharmacySearchFragment,
  PharmacySearchList,
  PharmacySearchMap,
  PharmacySearchPanel,
  PhotoView,
  Popup,
  PopupMenu,
  PopupMenuItem,
  PracticeRow,
  PrescriptionForm,
  PrescriptionFragment,
  PrescriptionPanel,
  PrescriptionRow,
  ProviderFilterBar,
  ProviderRow,
  FunFacts,
  QuickVisitCard,
  RequestVisitButton,
  ResourcesPanel,
  Scene,
  SceneContainer,
  ScheduledVisits,
  ScrollableDateSelector,
  SelectableUserCard,
  SideBarRow,
  SideMenuContent,
  Slate,
  SpecialtyRow,
  PrescriptionListPanel,
  SupplyPanel,
  TableView,
  TemplateForm,
  TextChat,
  TestModeOverlay,
  Toast,
  Tooltip,
  Touchable,
  TransitionGroup,
  UserAvatar,
  UserCard,
  UserCardBase,
  UserInfo,
  VerbiageView,
  VideoChatBase,
  VideoChatOpenTok,
  VideoPublisherView,
  VideoSessionView,
  VideoSubscriberView,
  VideoViewBase,
  VisitAttendeesFragment,
  VisitAttendeesHistoryPanel,
  VisitAttendeesPanel,
  VisitDetailsPanel,
  VisitHistoryPanel,
  VisitHistoryRow,
  VisitInfoFragment,
  VisitPriceRow,
  VisitRow,
  VisitTypeRow,
  VisitViewPanel,
  WaitingRoomPanel,
  ZoomableImage,
  pharmacyNameFormatter,
};
