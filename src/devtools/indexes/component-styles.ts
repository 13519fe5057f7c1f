import { bioGeneratorStyles } from '#/features/account/biography/bio-generator-styles';
import { myBioPanelStyles } from '#/features/account/biography/my-bio-panel-styles';
import { userBioStyles } from '#/features/account/biography/user-bio';
import { myAccountPanelStyles } from '#/features/account/my-account/my-account-panel-styles';
import { notificationsPanelStyles } from '#/features/account/notifications/notifications-panel-styles';
import { personalInfoPanelStyles } from '#/features/account/personal-info-panel/personal-info-panel-styles';
import { reportsPanelStyles } from '#/features/account/reports/reports-panel-styles';
import { settingsPanelStyles } from '#/features/account/settings/settings-panel-styles';
import { advocatePatientPanelStyles } from '#/features/advocate/advocate-patient-panel/advocate-patient-panel-styles';
import { billingFragmentStyles } from '#/features/billing/billing-fragment/billing-fragment-styles';
import { billingSkipChargingFragmentStyles } from '#/features/billing/billing-skip-charging-fragment/billing-skip-charging-fragment-styles';
import { CalculatorFragmentStyles } from '#/features/billing/calculator-fragment/calculator-fragment-styles';
import { creditCardPanelStyles } from '#/features/billing/credit-card-panel/credit-card-panel-styles';
import { chartFragmentStyles } from '#/features/chart/chart-fragment/chart-fragment-styles';
import { templateFormStyles } from '#/features/chart/template-form/template-form-styles';
import { practiceRowStyles } from '#/features/enrollment/practice-row/practice-row-styles';
import { specialtyRowStyles } from '#/features/enrollment/specialty-row/specialty-row-styles';
import { addAttendeeFormStyles } from '#/features/guests/add-attendee-form/add-attendee-form-styles';
import { attendeeRowStyles } from '#/features/guests/attendee-row/attendee-row-styles';
import { visitAttendeesPanelStyles } from '#/features/guests/visit-attendees-panel/visit-attendees-panel-styles';
import { medicalChartFragmentStyles } from '#/features/history/medical-chart-fragment/medical-chart-fragment-styles';
import { medicalInfoPanelStyles } from '#/features/history/medical-info-panels/medical-info-panel-styles';
import { miscQuestionsFormStyles } from '#/features/history/misc-questions-form/misc-questions-form-styles';
import { selectableItemsListStyles } from '#/features/history/selectable-items-list/selectable-items-list-styles';
import { insuranceFormStyles } from '#/features/insurance/insurance-form/insurance-form-styles';
import { insurancePanelStyles } from '#/features/insurance/insurance-panel/insurance-panel-styles';
import { pharmacySearchFragmentStyles } from '#/features/pharmacy/pharmacy-search-fragment/pharmacy-search-fragment-styles';
import { pharmacySearchListStyles } from '#/features/pharmacy/pharmacy-search-list/pharmacy-search-list-styles';
import { pharmacySearchPanelStyles } from '#/features/pharmacy/pharmacy-search-panel/pharmacy-search-panel-styles';
import { prescriptionFormStyles } from '#/features/prescribing/prescription-form/prescription-form-styles';
import { prescriptionFragmentStyles } from '#/features/prescribing/prescription-fragment/prescription-fragment-styles';
import { prescriptionRowStyles } from '#/features/prescribing/prescription-row/prescription-row-styles';
import { noProvidersStyles } from '#/features/request/no-providers/no-providers-styles';
import { providerFilterBarStyles } from '#/features/request/provider-filter-bar/provider-filter-bar-styles';
import { visitPriceRowStyles } from '#/features/request/visit-price-row/visit-price-row-styles';
import { availabilityPanelStyles } from '#/features/scheduling/availability-panel/availability-panel-styles';
import { availabilityCalendarStyles } from '#/features/scheduling/calendars/availability-calendar/availability-calendar-styles';
import { eventCalendarStyles } from '#/features/scheduling/calendars/event-calendar/event-calendar-styles';
import { providerCalendarStyles } from '#/features/scheduling/calendars/provider-calendar-styles';
import { timeGridStyles } from '#/features/scheduling/calendars/time-grid/time-grid-styles';
import { scheduleListPanelStyles } from '#/features/scheduling/schedule-list-panel/schedule-list-panel-styles';
import { scheduleVisitPanelStyles } from '#/features/scheduling/schedule-visit-panel/schedule-visit-panel-styles';
import { scheduleVisitSidebarPanelStyles } from '#/features/scheduling/schedule-visit-sidebar-panel/schedule-visit-sidebar-panel-styles';
import { schedulerStyles } from '#/features/scheduling/scheduler/scheduler-styles';
import { schedulerFragmentStyles } from '#/features/scheduling/scheduler-fragment/scheduler-fragment-styles';
import { videoStyles } from '#/features/video/views/video-styles';
import { videoViewBaseStyles } from '#/features/video/views/video-view-base-styles';
import { patientRowPanelStyles } from '#/features/workspace/patient-row-panel/patient-row-panel-styles';
import { patientsPanelStyles } from '#/features/workspace/patients-panel/patients-panel-styles';
import { waitingRoomPanelStyles } from '#/features/workspace/waiting-room-panel/waiting-room-panel-styles';
import { calendarRowStyles } from '#/ui/fields/calendars/calendar-row/calendar-row-styles';
import { monthlyCalendarStyles } from '#/ui/fields/calendars/monthly-calendar/monthly-calendar-styles';
import { scrollableDateSelectorStyles } from '#/ui/fields/calendars/scrollable-date-selector/scrollable-date-selector-styles';
import { dynamicFieldListStyles } from '#/ui/fields/dynamic-field-list/dynamic-field-list-styles';
import { filterBarStyles } from '#/ui/fields/filter-bar/filter-bar-styles';
import { formStyles } from '#/ui/fields/form/form-styles';
import { visitTypeRowStyles } from '#/ui/fields/visit-type-row/visit-type-row-styles';
import { authPageHeaderStyles } from '#/ui/frame/auth-page-header/auth-page-header-styles';
import { headerBarStyles } from '#/ui/frame/header-bar/header-bar-styles';
import { helpFragmentStyles } from '#/ui/frame/help-fragment/help-fragment-styles';
import { logoStyles } from '#/ui/frame/logo/logo-styles';
import { navigatorStyles } from '#/ui/frame/navigator/navigator-styles';
import { sideBarContentStyles } from '#/ui/frame/side-bar/side-bar-content-styles';
import { sideMenuContentStyles } from '#/ui/frame/side-menu-content/side-menu-content-styles';
import { testModeOverlayStyles } from '#/ui/frame/test-mode-overlay/test-mode-overlay-styles';
import { addDependentButtonStyles } from '#/ui/people/add-dependent-button/add-dependent-button-styles';
import { availabilitySwitchStyles } from '#/ui/people/availability-switch/availability-switch-styles';
import { insuranceValidationStatusStyles } from '#/ui/people/insurance-validation-status/insurance-validation-status-styles';
import { patientRowStyles } from '#/ui/people/patient-row/patient-row-styles';
import { patientRowBaseStyles } from '#/ui/people/patient-row-base/patient-row-base-styles';
import { personalInfoFormStyles } from '#/ui/people/personal-info-form/personal-info-form-styles';
import { providerRowStyles } from '#/ui/people/provider-row/provider-row-styles';
import { userAvatarStyles } from '#/ui/people/user-avatar/user-avatar-styles';
import { userCardBaseStyles } from '#/ui/people/user-card/user-card-base-styles';
import { userCardStyles } from '#/ui/people/user-card/user-card-styles';
import { userInfoStyles } from '#/ui/people/user-info/user-info-styles';
import { buttonStyles } from '#/ui/toolkit/buttons/button/button-styles';
import { buttonBarStyles } from '#/ui/toolkit/buttons/button-bar/button-bar-styles';
import { iconButtonStyles } from '#/ui/toolkit/buttons/icon-button/icon-button-styles';
import { linkStyles } from '#/ui/toolkit/buttons/link/link-styles';
import { navigationButtonsStyles } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons-styles';
import { audioMeterStyles } from '#/ui/toolkit/indicators/audio-meter/audio-meter-styles';
import { heartLoadingStyles } from '#/ui/toolkit/indicators/heart-loading/heart-loading-styles';
import { loadingSpinnerStyles } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner-styles';
import { notificationExclamationBubbleStyles } from '#/ui/toolkit/indicators/notification-exclamation-bubble/notification-exclamation-bubble-styles';
import { notificationNumberBubbleStyles } from '#/ui/toolkit/indicators/notification-number-bubble/notification-number-bubble-styles';
import { backgroundStyles } from '#/ui/toolkit/layout/background/background-styles';
import { detailsInfoSectionStyles } from '#/ui/toolkit/layout/details-info-section/details-info-section-styles';
import { drawerStyles } from '#/ui/toolkit/layout/drawer/drawer-styles';
import { genericSectionStyles } from '#/ui/toolkit/layout/generic-section/generic-section-styles';
import { layoutContainerStyles } from '#/ui/toolkit/layout/layout-container/layout-container-styles';
import { multiPageContainerStyles } from '#/ui/toolkit/layout/multi-page-container/multi-page-container-styles';
import { pageHeaderStyles } from '#/ui/toolkit/layout/page-header/page-header-styles';
import { pagerStyles } from '#/ui/toolkit/layout/pager/pager-styles';
import { pagerBarStyles } from '#/ui/toolkit/layout/pager-bar/pager-bar-styles';
import { panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';
import { slateStyles } from '#/ui/toolkit/layout/slate/slate-styles';
import { tableViewStyles } from '#/ui/toolkit/layout/table-view/table-view-styles';
import { expandableRowStyles } from '#/ui/toolkit/lists/expandable-row/expandable-row-styles';
import { genericRowStyles } from '#/ui/toolkit/lists/generic-row/generic-row-styles';
import { listStyles } from '#/ui/toolkit/lists/list/list-styles';
import { loadFailureStyles } from '#/ui/toolkit/lists/load-failure/load-failure-styles';
import { messageRowStyles } from '#/ui/toolkit/lists/message-row/message-row-styles';
import { modalManagerStyles } from '#/ui/toolkit/overlays/modal-manager/modal-manager-styles';
import { overlayStyles } from '#/ui/toolkit/overlays/overlay/overlay-styles';
import { popupStyles } from '#/ui/toolkit/overlays/popup/popup-styles';
import { popupMenuStyles } from '#/ui/toolkit/overlays/popup-menu/popup-menu-styles';
import { toastStyles } from '#/ui/toolkit/overlays/toast/toast-styles';
import { tooltipStyles } from '#/ui/toolkit/overlays/tooltip/tooltip-styles';
import { transitionGroupStyles } from '#/ui/toolkit/overlays/transition-group/transition-group-styles';
import { iconStyles } from '#/ui/toolkit/pictures/icon/icon-styles';
import { advancedTextStyles } from '#/ui/toolkit/text/advanced-text/advanced-text-styles';
import { htmlEditorStyles } from '#/ui/toolkit/text/html-editor/html-editor-styles';
import { verbiageViewStyles } from '#/ui/toolkit/text/verbiage-view/verbiage-view-styles';
import { attachmentStyles } from '#/ui/visits/attachment/attachment-styles';
import { attachmentsFragmentStyles } from '#/ui/visits/attachments-fragment/attachments-fragment-styles';
import { noPharmacyViewStyles } from '#/ui/visits/no-pharmacy-view/no-pharmacy-view-styles';
import { pharmacyRowStyles } from '#/ui/visits/pharmacy-row/pharmacy-row-styles';
import { visitAttendeesFragmentStyles } from '#/ui/visits/visit-attendees-fragment/visit-attendees-fragment-styles';
import { visitInfoFragmentStyles } from '#/ui/visits/visit-info-fragment/visit-info-fragment-styles';
import { visitRowStyles } from '#/ui/visits/visit-row/visit-row-styles';
import { visitViewPanelStyles } from '#/ui/visits/visit-view-panel/visit-view-panel-styles';
import { BillingPanelStyles } from '#/wide-screen/billing/billing-panel/billing-panel-styles';
import { chartPanelStyles } from '#/wide-screen/chart/chart-panel/chart-panel-styles';
import { chatPanelStyles } from '#/wide-screen/chat/chat-panel/chat-panel';
import { textChatStyles } from '#/wide-screen/chat/text-chat/text-chat-styles';
import { accountTitleButtonStyles } from '#/wide-screen/frame/account-title-button/account-title-button-styles';
import { patientAccountTitleButtonStyles } from '#/wide-screen/frame/patient-account-title-button/patient-account-title-button';
import { userProfileButtonStyles } from '#/wide-screen/frame/user-profile-button/user-profile-button';
import { selectableUserCardStyles } from '#/wide-screen/people/selectable-user-card/selectable-user-card-styles';
import { pharmacySearchMapStyles } from '#/wide-screen/pharmacy/pharmacy-search-map/pharmacy-search-map-styles';
import { medicationPanelStyles } from '#/wide-screen/prescribing/medication-panel/medication-panel-styles';
import { prescriptionPanelStyles } from '#/wide-screen/prescribing/prescription-panel/prescription-panel-styles';
import { supplyPanelStyles } from '#/wide-screen/prescribing/supply-panel/supply-panel-styles';
import { attachmentsPanelStyles } from '#/wide-screen/visits/attachments-panel/attachments-panel-styles';
import { scheduledVisitsStyles } from '#/wide-screen/visits/scheduled-visits/scheduled-visits-styles';
import { funFactsStyles } from '#/wide-screen/workspace/fun-facts/fun-facts-styles';
import { patientProfilePanelStyles } from '#/wide-screen/workspace/patient-profile-panel/patient-profile-panel-styles';
import { quickVisitCardStyles } from '#/wide-screen/workspace/quick-visit-card/quick-visit-card-styles';
import { resourcesPanelStyles } from '#/wide-screen/workspace/resources-panel/resources-panel-styles';
import { sideBarRowStyles } from '#/wide-screen/workspace/side-bar-row/side-bar-row-styles';
import { visitHistoryPanelStyles } from '#/wide-screen/workspace/visit-history-panel/visit-history-panel-styles';
import { visitHistoryRowStyles } from '#/wide-screen/workspace/visit-history-row/visit-history-row-styles';

/** The style sheets among the `Components`. */
export const ComponentStyles = {
  addAttendeeFormStyles,
  advocatePatientPanelStyles,
  attendeeRowStyles,
  BillingPanelStyles,
  CalculatorFragmentStyles,
  advancedTextStyles,
  attachmentsFragmentStyles,
  attachmentsPanelStyles,
  attachmentStyles,
  audioMeterStyles,
  authPageHeaderStyles,
  availabilityCalendarStyles,
  availabilityPanelStyles,
  addDependentButtonStyles,
  availabilitySwitchStyles,
  backgroundStyles,
  billingFragmentStyles,
  billingSkipChargingFragmentStyles,
  bioGeneratorStyles,
  buttonBarStyles,
  buttonStyles,
  calendarRowStyles,
  chartFragmentStyles,
  chartPanelStyles,
  chatPanelStyles,
  creditCardPanelStyles,
  detailsInfoSectionStyles,
  drawerStyles,
  dynamicFieldListStyles,
  eventCalendarStyles,
  expandableRowStyles,
  filterBarStyles,
  formStyles,
  funFactsStyles,
  genericRowStyles,
  genericSectionStyles,
  headerBarStyles,
  heartLoadingStyles,
  helpFragmentStyles,
  htmlEditorStyles,
  iconButtonStyles,
  iconStyles,
  insuranceFormStyles,
  insurancePanelStyles,
  insuranceValidationStatusStyles,
  layoutContainerStyles,
  linkStyles,
  listStyles,
  loadFailureStyles,
  loadingSpinnerStyles,
  logoStyles,
  medicalChartFragmentStyles,
  medicalInfoPanelStyles,
  medicationPanelStyles,
  messageRowStyles,
  miscQuestionsFormStyles,
  modalManagerStyles,
  monthlyCalendarStyles,
  multiPageContainerStyles,
  myAccountPanelStyles,
  myBioPanelStyles,
  navigationButtonsStyles,
  navigatorStyles,
  noPharmacyViewStyles,
  noProvidersStyles,
  notificationExclamationBubbleStyles,
  notificationNumberBubbleStyles,
  notificationsPanelStyles,
  overlayStyles,
  pageHeaderStyles,
  pagerBarStyles,
  pagerStyles,
  panelBaseStyles,
  accountTitleButtonStyles,
  patientAccountTitleButtonStyles,
  patientProfilePanelStyles,
  patientRowBaseStyles,
  patientRowPanelStyles,
  patientRowStyles,
  patientsPanelStyles,
  personalInfoFormStyles,
  personalInfoPanelStyles,
  pharmacyRowStyles,
  pharmacySearchFragmentStyles,
  pharmacySearchListStyles,
  pharmacySearchMapStyles,
  pharmacySearchPanelStyles,
  popupMenuStyles,
  popupStyles,
  practiceRowStyles,
  prescriptionFormStyles,
  prescriptionFragmentStyles,
  prescriptionPanelStyles,
  prescriptionRowStyles,
  providerCalendarStyles,
  providerFilterBarStyles,
  providerRowStyles,
  quickVisitCardStyles,
  reportsPanelStyles,
  resourcesPanelStyles,
  scheduleListPanelStyles,
  scheduleVisitPanelStyles,
  scheduleVisitSidebarPanelStyles,
  scheduledVisitsStyles,
  schedulerFragmentStyles,
  schedulerStyles,
  scrollableDateSelectorStyles,
  selectableItemsListStyles,
  selectableUserCardStyles,
  settingsPanelStyles,
  sideBarContentStyles,
  sideBarRowStyles,
  sideMenuContentStyles,
  slateStyles,
  specialtyRowStyles,
  supplyPanelStyles,
  tableViewStyles,
  templateFormStyles,
  testModeOverlayStyles,
  textChatStyles,
  timeGridStyles,
  toastStyles,
  tooltipStyles,
  transitionGroupStyles,
  userAvatarStyles,
  userBioStyles,
  userCardBaseStyles,
  userCardStyles,
  userInfoStyles,
  userProfileButtonStyles,
  verbiageViewStyles,
  videoStyles,
  videoViewBaseStyles,
  visitAttendeesFragmentStyles,
  visitAttendeesPanelStyles,
  visitHistoryPanelStyles,
  visitHistoryRowStyles,
  visitInfoFragmentStyles,
  visitPriceRowStyles,
  visitRowStyles,
  visitTypeRowStyles,
  visitViewPanelStyles,
  waitingRoomPanelStyles,
};
