import { Image, ScrollView, TouchableHighlight, TouchableOpacity, TouchableWithoutFeedback } from 'react-native';
import { AdvancedText } from '#/app/components/advanced-text/advanced-text';
import { Attachment } from '#/app/components/attachment/attachment';
import { AttachmentsFragment } from '#/app/components/attachments-fragment/attachments-fragment';
import { AttachmentsPanel } from '#/app/components/attachments-panel/attachments-panel';
import { AudioMeter } from '#/app/components/audio-meter/audio-meter';
import { AuthPageHeader } from '#/app/components/auth-page-header/auth-page-header';
import { AvailabilitySwitch } from '#/app/components/availability-switch/availability-switch';
import { Background } from '#/app/components/background/background';
import { Button } from '#/app/components/button/button';
import { ButtonBar } from '#/app/components/button-bar/button-bar';
import { BaseCalendar } from '#/app/components/calendar/base-calendar';
import { MonthlyCalendar } from '#/app/components/calendar/monthly-calendar/monthly-calendar';
import { CalendarRow } from '#/app/components/calendar-row/calendar-row';
import { CompletedVisitsPanel } from '#/app/components/completed-visits-panel/completed-visits-panel';
import { ContainerView } from '#/app/components/container-view/container-view';
import { ContextProvider } from '#/app/components/context-provider/context-provider';
import { Coverable } from '#/app/components/coverable/coverable';
import { DetailsInfoSection } from '#/app/components/details-info-section/details-info-section';
import { Drawer } from '#/app/components/drawer/drawer';
import { DynamicFieldList } from '#/app/components/dynamic-field-list/dynamic-field-list';
import { ExpandableRow } from '#/app/components/expandable-row/expandable-row';
import { FilterBar } from '#/app/components/filter-bar/filter-bar';
import { Form } from '#/app/components/form/form';
import { GenericRow } from '#/app/components/generic-row/generic-row';
import { GenericSection } from '#/app/components/generic-section/generic-section';
import { HeaderBar } from '#/app/components/header-bar/header-bar';
import { HeartLoading } from '#/app/components/heart-loading/heart-loading';
import { HelpFragment } from '#/app/components/help-fragment/help-fragment';
import { Icon } from '#/app/components/icon/icon';
import { IconButton } from '#/app/components/icon-button/icon-button';
import { InsuranceValidationStatus } from '#/app/components/insurance-validation-status/insurance-validation-status';
import { LayoutContainer } from '#/app/components/layout-container/layout-container';
import { Link } from '#/app/components/link/link';
import { List } from '#/app/components/list/list';
import { Belated } from '#/app/components/loading-spinner/belated';
import { LoadingSpinner } from '#/app/components/loading-spinner/loading-spinner';
import { Logo } from '#/app/components/logo/logo';
import { MessageRow } from '#/app/components/message-row/message-row';
import { ModalLayer } from '#/app/components/modal-manager/modal-layer';
import { ModalManager } from '#/app/components/modal-manager/modal-manager';
import { MultiPageContainer } from '#/app/components/multi-page-container/multi-page-container';
import { NavigationButtons } from '#/app/components/navigation-buttons/navigation-buttons';
import { HeaderSlot } from '#/app/components/navigator/header-slot';
import { Navigator } from '#/app/components/navigator/navigator';
import { SceneContainer } from '#/app/components/navigator/scene-container';
import { NoPharmacyView } from '#/app/components/no-pharmacy-view/no-pharmacy-view';
import { NoProviders } from '#/app/components/no-providers/no-providers';
import { NotificationExclamationBubble } from '#/app/components/notification-exclamation-bubble/notification-exclamation-bubble';
import { NotificationNumberBubble } from '#/app/components/notification-number-bubble/notification-number-bubble';
import { Overlay } from '#/app/components/overlay/overlay';
import { PageHeader } from '#/app/components/page-header/page-header';
import { Pager } from '#/app/components/pager/pager';
import { PagerBar } from '#/app/components/pager-bar/pager-bar';
import { PanelBase } from '#/app/components/panel-base/panel-base';
import { Paper } from '#/app/components/paper/paper';
import { PaperView } from '#/app/components/paper/paper-view';
import { PatientRow } from '#/app/components/patient-row/patient-row';
import { PatientRowBase } from '#/app/components/patient-row-base/patient-row-base';
import { pharmacyNameFormatter } from '#/app/components/pharmacy-row/pharmacy-name';
import { PharmacyRow } from '#/app/components/pharmacy-row/pharmacy-row';
import { PhotoView } from '#/app/components/photo-view/photo-view';
import { Popup } from '#/app/components/popup/popup';
import { PopupMenu } from '#/app/components/popup-menu/popup-menu';
import { PopupMenuItem } from '#/app/components/popup-menu/popup-menu-item';
import { PracticeRow } from '#/app/components/practice-row/practice-row';
import { ProviderFilterBar } from '#/app/components/provider-filter-bar/provider-filter-bar';
import { ProviderRow } from '#/app/components/provider-row/provider-row';
import { RequestVisitButton } from '#/app/components/request-visit-button/request-visit-button';
import { Scene } from '#/app/components/scene/scene';
import { ScheduledVisits } from '#/app/components/scheduled-visits/scheduled-visits';
import { ScrollableDateSelector } from '#/app/components/scrollable-date-selector/scrollable-date-selector';
import { SelectableUserCard } from '#/app/components/selectable-user-card/selectable-user-card';
import { SideMenuContent } from '#/app/components/side-menu-content/side-menu-content';
import { Slate } from '#/app/components/slate/slate';
import { SpecialtyRow } from '#/app/components/specialty-row/specialty-row';
import { TableView } from '#/app/components/table-view/table-view';
import { TestModeOverlay } from '#/app/components/test-mode-overlay/test-mode-overlay';
import { Toast } from '#/app/components/toast/toast';
import { Tooltip } from '#/app/components/tooltip/tooltip';
import { Touchable } from '#/app/components/touchable/touchable';
import { TransitionGroup } from '#/app/components/transition-group/transition-group';
import { UserAvatar } from '#/app/components/user-avatar/user-avatar';
import { UserCard } from '#/app/components/user-card/user-card';
import { UserCardBase } from '#/app/components/user-card/user-card-base';
import { UserInfo } from '#/app/components/user-info/user-info';
import { VerbiageView } from '#/app/components/verbiage-view/verbiage-view';
import { OpenTokVideoPublisherView } from '#/app/components/video/opentok/opentok-video-publisher-view';
import { OpenTokVideoSessionView } from '#/app/components/video/opentok/opentok-video-session-view';
import { OpenTokVideoSubscriberView } from '#/app/components/video/opentok/opentok-video-subscriber-view';
import { VideoPublisherView } from '#/app/components/video/video-publisher-view';
import { VideoSessionView } from '#/app/components/video/video-session-view';
import { VideoSubscriberView } from '#/app/components/video/video-subscriber-view';
import { VideoViewBase } from '#/app/components/video/video-view-base';
import { VisitAttendeesFragment } from '#/app/components/visit-attendees-fragment/visit-attendees-fragment';
import { VisitDetailsPanel } from '#/app/components/visit-details-panel/visit-details-panel';
import { VisitInfoFragment } from '#/app/components/visit-info-fragment/visit-info-fragment';
import { VisitPriceRow } from '#/app/components/visit-price-row/visit-price-row';
import { VisitRow } from '#/app/components/visit-row/visit-row';
import { VisitTypeRow } from '#/app/components/visit-type-row/visit-type-row';
import { VisitViewPanel } from '#/app/components/visit-view-panel/visit-view-panel';
import { WaitingRoomPanel } from '#/app/components/waiting-room-panel/waiting-room-panel';
import { ZoomableImage } from '#/app/components/zoomable-image/zoomable-image';
import { PersonalInfoForm } from '#/app/forms/personal-info-form/personal-info-form';
import { ComponentStyles } from './component-styles';
import { Fields } from './fields';

/** Every component and its style sheet by name. It loads them all, so the app imports from their own modules. */
export const Components = {
  Fields,
  ...Fields,
  ...ComponentStyles,
  Image,
  ScrollView,
  TouchableHighlight,
  TouchableOpacity,
  TouchableWithoutFeedback,
  AdvancedText,
  Attachment,
  AttachmentsFragment,
  AttachmentsPanel,
  AudioMeter,
  AuthPageHeader,
  AvailabilitySwitch,
  Background,
  BaseCalendar,
  Belated,
  Button,
  ButtonBar,
  CalendarRow,
  CompletedVisitsPanel,
  ContainerView,
  ContextProvider,
  Coverable,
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
  InsuranceValidationStatus,
  LayoutContainer,
  Link,
  List,
  LoadingSpinner,
  Logo,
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
  PatientRow,
  PatientRowBase,
  PersonalInfoForm,
  PharmacyRow,
  PhotoView,
  Popup,
  PopupMenu,
  PopupMenuItem,
  PracticeRow,
  ProviderFilterBar,
  ProviderRow,
  RequestVisitButton,
  Scene,
  SceneContainer,
  ScheduledVisits,
  ScrollableDateSelector,
  SelectableUserCard,
  SideMenuContent,
  Slate,
  SpecialtyRow,
  TableView,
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
  VideoPublisherView,
  VideoSessionView,
  VideoSubscriberView,
  VideoViewBase,
  VisitAttendeesFragment,
  VisitDetailsPanel,
  VisitInfoFragment,
  VisitPriceRow,
  VisitRow,
  VisitTypeRow,
  VisitViewPanel,
  WaitingRoomPanel,
  ZoomableImage,
  pharmacyNameFormatter,
};
