import { advancedTextStyles } from '#/app/components/advanced-text/advanced-text-styles';
import { attachmentStyles } from '#/app/components/attachment/attachment-styles';
import { attachmentsFragmentStyles } from '#/app/components/attachments-fragment/attachments-fragment-styles';
import { attachmentsPanelStyles } from '#/app/components/attachments-panel/attachments-panel-styles';
import { audioMeterStyles } from '#/app/components/audio-meter/audio-meter-styles';
import { authPageHeaderStyles } from '#/app/components/auth-page-header/auth-page-header-styles';
import { availabilitySwitchStyles } from '#/app/components/availability-switch/availability-switch-styles';
import { backgroundStyles } from '#/app/components/background/background-styles';
import { buttonStyles } from '#/app/components/button/button-styles';
import { buttonBarStyles } from '#/app/components/button-bar/button-bar-styles';
import { monthlyCalendarStyles } from '#/app/components/calendar/monthly-calendar/monthly-calendar-styles';
import { calendarRowStyles } from '#/app/components/calendar-row/calendar-row-styles';
import { detailsInfoSectionStyles } from '#/app/components/details-info-section/details-info-section-styles';
import { drawerStyles } from '#/app/components/drawer/drawer-styles';
import { dynamicFieldListStyles } from '#/app/components/dynamic-field-list/dynamic-field-list-styles';
import { expandableRowStyles } from '#/app/components/expandable-row/expandable-row-styles';
import { filterBarStyles } from '#/app/components/filter-bar/filter-bar-styles';
import { formStyles } from '#/app/components/form/form-styles';
import { genericRowStyles } from '#/app/components/generic-row/generic-row-styles';
import { genericSectionStyles } from '#/app/components/generic-section/generic-section-styles';
import { headerBarStyles } from '#/app/components/header-bar/header-bar-styles';
import { heartLoadingStyles } from '#/app/components/heart-loading/heart-loading-styles';
import { helpFragmentStyles } from '#/app/components/help-fragment/help-fragment-styles';
import { iconStyles } from '#/app/components/icon/icon-styles';
import { iconButtonStyles } from '#/app/components/icon-button/icon-button-styles';
import { insuranceValidationStatusStyles } from '#/app/components/insurance-validation-status/insurance-validation-status-styles';
import { layoutContainerStyles } from '#/app/components/layout-container/layout-container-styles';
import { linkStyles } from '#/app/components/link/link-styles';
import { listStyles } from '#/app/components/list/list-styles';
import { loadingSpinnerStyles } from '#/app/components/loading-spinner/loading-spinner-styles';
import { logoStyles } from '#/app/components/logo/logo-styles';
import { messageRowStyles } from '#/app/components/message-row/message-row-styles';
import { modalManagerStyles } from '#/app/components/modal-manager/modal-manager-styles';
import { multiPageContainerStyles } from '#/app/components/multi-page-container/multi-page-container-styles';
import { navigationButtonsStyles } from '#/app/components/navigation-buttons/navigation-buttons-styles';
import { navigatorStyles } from '#/app/components/navigator/navigator-styles';
import { noPharmacyViewStyles } from '#/app/components/no-pharmacy-view/no-pharmacy-view-styles';
import { noProvidersStyles } from '#/app/components/no-providers/no-providers-styles';
import { notificationExclamationBubbleStyles } from '#/app/components/notification-exclamation-bubble/notification-exclamation-bubble-styles';
import { notificationNumberBubbleStyles } from '#/app/components/notification-number-bubble/notification-number-bubble-styles';
import { overlayStyles } from '#/app/components/overlay/overlay-styles';
import { pageHeaderStyles } from '#/app/components/page-header/page-header-styles';
import { pagerStyles } from '#/app/components/pager/pager-styles';
import { pagerBarStyles } from '#/app/components/pager-bar/pager-bar-styles';
import { panelBaseStyles } from '#/app/components/panel-base/panel-base-styles';
import { patientRowStyles } from '#/app/components/patient-row/patient-row-styles';
import { patientRowBaseStyles } from '#/app/components/patient-row-base/patient-row-base-styles';
import { pharmacyRowStyles } from '#/app/components/pharmacy-row/pharmacy-row-styles';
import { popupStyles } from '#/app/components/popup/popup-styles';
import { popupMenuStyles } from '#/app/components/popup-menu/popup-menu-styles';
import { practiceRowStyles } from '#/app/components/practice-row/practice-row-styles';
import { providerFilterBarStyles } from '#/app/components/provider-filter-bar/provider-filter-bar-styles';
import { providerRowStyles } from '#/app/components/provider-row/provider-row-styles';
import { scheduledVisitsStyles } from '#/app/components/scheduled-visits/scheduled-visits-styles';
import { scrollableDateSelectorStyles } from '#/app/components/scrollable-date-selector/scrollable-date-selector-styles';
import { selectableUserCardStyles } from '#/app/components/selectable-user-card/selectable-user-card-styles';
import { sideMenuContentStyles } from '#/app/components/side-menu-content/side-menu-content-styles';
import { slateStyles } from '#/app/components/slate/slate-styles';
import { specialtyRowStyles } from '#/app/components/specialty-row/specialty-row-styles';
import { tableViewStyles } from '#/app/components/table-view/table-view-styles';
import { testModeOverlayStyles } from '#/app/components/test-mode-overlay/test-mode-overlay-styles';
import { toastStyles } from '#/app/components/toast/toast-styles';
import { tooltipStyles } from '#/app/components/tooltip/tooltip-styles';
import { transitionGroupStyles } from '#/app/components/transition-group/transition-group-styles';
import { userAvatarStyles } from '#/app/components/user-avatar/user-avatar-styles';
import { userCardBaseStyles } from '#/app/components/user-card/user-card-base-styles';
import { userCardStyles } from '#/app/components/user-card/user-card-styles';
import { userInfoStyles } from '#/app/components/user-info/user-info-styles';
import { verbiageViewStyles } from '#/app/components/verbiage-view/verbiage-view-styles';
import { videoStyles } from '#/app/components/video/video-styles';
import { videoViewBaseStyles } from '#/app/components/video/video-view-base-styles';
import { visitAttendeesFragmentStyles } from '#/app/components/visit-attendees-fragment/visit-attendees-fragment-styles';
import { visitInfoFragmentStyles } from '#/app/components/visit-info-fragment/visit-info-fragment-styles';
import { visitPriceRowStyles } from '#/app/components/visit-price-row/visit-price-row-styles';
import { visitRowStyles } from '#/app/components/visit-row/visit-row-styles';
import { visitTypeRowStyles } from '#/app/components/visit-type-row/visit-type-row-styles';
import { visitViewPanelStyles } from '#/app/components/visit-view-panel/visit-view-panel-styles';
import { waitingRoomPanelStyles } from '#/app/components/waiting-room-panel/waiting-room-panel-styles';
import { personalInfoFormStyles } from '#/app/forms/personal-info-form/personal-info-form-styles';

/** The style sheets among the `Components`. */
export const ComponentStyles = {
  advancedTextStyles,
  attachmentsFragmentStyles,
  attachmentsPanelStyles,
  attachmentStyles,
  audioMeterStyles,
  authPageHeaderStyles,
  availabilitySwitchStyles,
  backgroundStyles,
  buttonBarStyles,
  buttonStyles,
  calendarRowStyles,
  detailsInfoSectionStyles,
  drawerStyles,
  dynamicFieldListStyles,
  expandableRowStyles,
  filterBarStyles,
  formStyles,
  genericRowStyles,
  genericSectionStyles,
  headerBarStyles,
  heartLoadingStyles,
  helpFragmentStyles,
  iconButtonStyles,
  iconStyles,
  insuranceValidationStatusStyles,
  layoutContainerStyles,
  linkStyles,
  listStyles,
  loadingSpinnerStyles,
  logoStyles,
  messageRowStyles,
  modalManagerStyles,
  monthlyCalendarStyles,
  multiPageContainerStyles,
  navigationButtonsStyles,
  navigatorStyles,
  noPharmacyViewStyles,
  noProvidersStyles,
  notificationExclamationBubbleStyles,
  notificationNumberBubbleStyles,
  overlayStyles,
  pageHeaderStyles,
  pagerBarStyles,
  pagerStyles,
  panelBaseStyles,
  patientRowBaseStyles,
  patientRowStyles,
  personalInfoFormStyles,
  pharmacyRowStyles,
  popupMenuStyles,
  popupStyles,
  practiceRowStyles,
  providerFilterBarStyles,
  providerRowStyles,
  scheduledVisitsStyles,
  scrollableDateSelectorStyles,
  selectableUserCardStyles,
  sideMenuContentStyles,
  slateStyles,
  specialtyRowStyles,
  tableViewStyles,
  testModeOverlayStyles,
  toastStyles,
  tooltipStyles,
  transitionGroupStyles,
  userAvatarStyles,
  userCardBaseStyles,
  userCardStyles,
  userInfoStyles,
  verbiageViewStyles,
  videoStyles,
  videoViewBaseStyles,
  visitAttendeesFragmentStyles,
  visitInfoFragmentStyles,
  visitPriceRowStyles,
  visitRowStyles,
  visitTypeRowStyles,
  visitViewPanelStyles,
  waitingRoomPanelStyles,
};
