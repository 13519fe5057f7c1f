import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { Button } from '#/ui/toolkit/buttons/button/button';
import type { BarDirection } from '#/ui/toolkit/buttons/button-bar/button-bar-props';
import type { PressRecord } from '#/ui/toolkit/buttons/touchable/touchable';
import { getIconLabel } from '#/ui/toolkit/pictures/icon/icon-label';
import type { PagerBarProps, PagerTab, TabPress, TabRenderArgs } from './pager-bar-props';
import { pagerBarStyles } from './pager-bar-styles';

export type { PagerBarProps, PagerTab, TabPress, TabRenderArgs };

/** The width that a tab needs with its full insets and a caption of one word. */
const ROOMY_TAB_WIDTH = 130;

/** A row or column of tabs, one of them active. */
export const PagerBar = componentFactory(
  'PagerBar',
  ({ Parent }) =>
    class PagerBar extends Parent {
      declare readonly props: PagerBarProps;
      static resolvableProps = ['tabs'] as const;
      override styleSheet = pagerBarStyles;

      override resolveState(args: ResolveArgs) {
        const { activeTab, defaultActiveTab } = this.props;
        return { ...super.resolveState(args), ...this.getState({ activeTab: activeTab ?? defaultActiveTab ?? 0 }) };
      }

      onPropUpdated_activeTab(activeTab: number | undefined): void {
        if (activeTab !== undefined) this.setState({ activeTab });
      }

      /** False when one of the callbacks refused. */
      async onTabPress(tab: PagerTab, tabIndex: number, event?: PressRecord): Promise<false | undefined> {
        const press = { event, tab, tabIndex };
        if ((await tab.onPress?.call(this, press)) === false) return false;
        if ((await this.callProvidedCallback('onTabPress', press)) === false) return false;
        this.setState({ activeTab: tabIndex });
        return undefined;
      }

      getDirection(): BarDirection {
        return this.props.direction ?? 'horizontal';
      }

      /** Crowded tabs share the width, with narrow insets and small captions. */
      isCrowded(): boolean {
        const shown = this.props.tabs.filter((tab) => !tab.hidden);
        return this.getDirection() === 'horizontal' && shown.length * ROOMY_TAB_WIDTH > this.styleProp('APP_WIDTH');
      }

      renderTabButton(args: TabRenderArgs): ReactNode {
        const { tab, tabIndex, active, direction, flags } = args;
        const { props } = this;
        return (
          <Button
            key={tabIndex}
            role="tab"
            aria-selected={active}
            theme={tab.theme ?? 'white'}
            leftIcon={props.showIcons === false ? undefined : tab.icon}
            caption={props.showCaptions === false ? undefined : tab.caption}
            tooltip={tab.caption ?? tab.tooltip ?? getIconLabel(this.getCurrentLocale(), tab.icon)}
            disabled={props.disabled || tab.disabled}
            testID={tab.testID}
            style={this.style(this.generateStyleNames(direction, 'buttonContainer', flags))}
            internalContainerStyle={this.style(args.tabButtonNames, props.tabStyle, active && props.activeTabStyle)}
            iconStyle={this.style(args.tabIconNames, props.tabIconStyle, active && props.activeTabIconStyle)}
            iconContainerStyle={this.style(args.tabIconContainerNames, props.tabIconContainerStyle)}
            captionStyle={this.style(
              args.tabCaptionNames,
              props.tabCaptionStyle,
              active && props.activeTabCaptionStyle,
            )}
            onPress={(event) => this.onTabPress(tab, tabIndex, event)}
          >
            {(record, button) => (
              <>
                {button.renderDefaultContent(record)}
                {tab.renderExtra?.call(this, args)}
              </>
            )}
          </Button>
        );
      }

      _renderTabButton(tab: PagerTab, tabIndex: number): ReactNode {
        if (tab.hidden) return null;
        const direction = this.getDirection();
        const activeTab = this.getState('activeTab');
        const flags = { active: tabIndex === activeTab, crowded: this.isCrowded() };
        const namesOf = (part: string) => this.generateStyleNames(direction, part, flags);
        return this.renderTabButton({
          activeTab,
          tab,
          tabIndex,
          active: flags.active,
          direction,
          flags,
          tabButtonNames: namesOf('tabButton'),
          tabIconNames: namesOf('tabIcon'),
          tabIconContainerNames: namesOf('tabIconContainer'),
          tabCaptionNames: namesOf('tabCaption'),
        });
      }

      override render(): ReactNode {
        const { tabs, autoExpand = true, style, testID } = this.props;
        const containerStyle = this.style(this.generateStyleNames(this.getDirection(), 'container'), style);
        return (
          <View role="tablist" style={containerStyle} testID={testID}>
            {this.callProvidedCallback('renderBackground')}
            {tabs.map((tab, index) => this._renderTabButton(tab, index))}
            {autoExpand && !this.isCrowded() && <View style={this.style('tail')} />}
          </View>
        );
      }
    },
);
