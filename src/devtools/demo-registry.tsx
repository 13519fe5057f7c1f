import { View } from 'react-native';
import { AudioMeter } from '#/app/components/audio-meter/audio-meter';
import { HelpFragment } from '#/app/components/help-fragment/help-fragment';
import type { DemoRenderer } from './demo-renderer';
import { renderAvailabilitySwitchDemo } from './renderers/availability-switch-demo';
import { renderButtonBarDemo, renderPagerBarDemo, renderPagerDemo } from './renderers/bar-demos';
import { renderButtonDemo } from './renderers/button-demo';
import { renderSelectableUserCardDemo, renderUserCardDemo } from './renderers/card-demos';
import { renderDateSelectorDemo, renderMonthlyCalendarDemo } from './renderers/date-demos';
import { renderFieldFormattersDemo } from './renderers/field-formatters-demo';
import { renderListDemo } from './renderers/list-demo';
import { renderModalDemo } from './renderers/modal-demo';
import { renderMultiPageDemo } from './renderers/multi-page-demo';
import { renderPersonalInfoDemo } from './renderers/personal-info-demo';
import { renderPopupMenuDemo } from './renderers/popup-menu-demo';
import { renderRowsDemo } from './renderers/rows-demo';
import { renderVerbiageDemo } from './renderers/verbiage-demo';

/** What the misc demo page offers, by name. */
export const DEMO_REGISTRY = new Map<string, DemoRenderer>([
  [
    'AudioMeter',
    () => (
      <View style={{ height: 120, flexDirection: 'row' }}>
        <AudioMeter audioLevel={20} />
      </View>
    ),
  ],
  ['AvailabilitySwitch', renderAvailabilitySwitchDemo],
  ['Button', renderButtonDemo],
  ['ButtonBar', renderButtonBarDemo],
  ['FieldFormatters', renderFieldFormattersDemo],
  ['HelpFragment', () => <HelpFragment />],
  ['List', renderListDemo],
  ['Modal', renderModalDemo],
  ['MonthlyCalendar', renderMonthlyCalendarDemo],
  ['MultiPageContainer', renderMultiPageDemo],
  ['Pager', renderPagerDemo],
  ['PagerBar', renderPagerBarDemo],
  ['PersonalInfoForm', renderPersonalInfoDemo],
  ['PopupMenu', renderPopupMenuDemo],
  ['Rows', renderRowsDemo],
  ['ScrollableDateSelector', renderDateSelectorDemo],
  ['SelectableUserCard', renderSelectableUserCardDemo],
  ['UserCard', renderUserCardDemo],
  ['VerbiageDemo', renderVerbiageDemo],
]);
