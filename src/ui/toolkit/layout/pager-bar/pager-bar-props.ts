import type { ReactNode } from 'react';
import type { ComponentProps } from '#/component/component-props';
import type { GeneratedStyleName } from '#/component/style-names';
import type { StyleValue } from '#/framework/theme/style';
import type { ButtonTheme } from '#/ui/toolkit/buttons/button/button-props';
import type { BarDirection } from '#/ui/toolkit/buttons/button-bar/button-bar-props';
import type { PressRecord } from '#/ui/toolkit/buttons/touchable/touchable';
import type { IconProps } from '#/ui/toolkit/pictures/icon/icon';

/** Callbacks get the record back as it is, so an owner may extend it: `TabPress<PanelTab>`. */
export interface PagerTab {
  icon?: IconProps['icon'];
  /** Names the tab for screen readers even while captions are hidden. */
  caption?: string;
  tooltip?: string;
  theme?: ButtonTheme;
  disabled?: boolean;
  testID?: string;
  /** Gets no button, but keeps its index. */
  hidden?: boolean;
  /** Runs first; false stops the press. */
  onPress?(press: TabPress): unknown;
  /** Drawn after icon and caption. */
  renderExtra?(args: TabRenderArgs): ReactNode;
}

export interface TabPress<Tab = PagerTab> {
  event?: PressRecord;
  tab: Tab;
  tabIndex: number;
}

export interface TabRenderArgs<Tab = PagerTab> {
  activeTab: number;
  tab: Tab;
  tabIndex: number;
  active: boolean;
  direction: BarDirection;
  flags: { active: boolean; crowded: boolean };
  tabButtonNames: GeneratedStyleName[];
  tabIconNames: GeneratedStyleName[];
  tabIconContainerNames: GeneratedStyleName[];
  tabCaptionNames: GeneratedStyleName[];
}

/** What a pager shares with its bar. */
export interface TabsProps extends ComponentProps {
  tabs: readonly PagerTab[];
  /** Followed whenever it changes. */
  activeTab?: number;
  defaultActiveTab?: number;
  disabled?: boolean;
  /** Icons and captions are shown unless these are false. */
  showIcons?: boolean;
  showCaptions?: boolean;
  /** The bar's ground runs on after the last tab unless this is false. */
  autoExpand?: boolean;
  tabStyle?: StyleValue;
  activeTabStyle?: StyleValue;
  tabIconStyle?: StyleValue;
  activeTabIconStyle?: StyleValue;
  tabIconContainerStyle?: StyleValue;
  tabCaptionStyle?: StyleValue;
  activeTabCaptionStyle?: StyleValue;
  /** False stops the press. */
  onTabPress?(press: TabPress): unknown;
  /** Drawn under everything else. */
  renderBackground?(): ReactNode;
}

export interface PagerBarProps extends TabsProps {
  direction?: BarDirection;
}
