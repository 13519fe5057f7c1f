import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { GeneratedStyleName } from '#/component/style-names';
import type { StyleValue } from '#/framework/theme/style';
import { PagerBar } from '#/ui/toolkit/layout/pager-bar/pager-bar';
import type { PagerTab, TabPress, TabsProps } from '#/ui/toolkit/layout/pager-bar/pager-bar-props';
import { pagerStyles } from './pager-styles';

export type { PagerTab, TabPress };
export type PagerBarPlacement = 'north' | 'south' | 'west' | 'east';

export interface PageArgs<Tab = PagerTab> {
  activeTab: number;
  /** None where the index lies outside the list. */
  tab: Tab | undefined;
  /** The pager's own, which it does not place itself. */
  children: ReactNode;
  pagerBarPlacement: PagerBarPlacement;
  pageContainerNames: GeneratedStyleName[];
}

export interface PagerProps extends TabsProps {
  pagerBarPlacement?: PagerBarPlacement;
  /** The bar is shown unless this is false. */
  showTabs?: boolean;
  tabBarStyle?: StyleValue;
  pageContainerStyle?: StyleValue;
  pageHeaderStyle?: StyleValue;
  renderPage?(args: PageArgs): ReactNode;
  renderPageHeader?(args: PageArgs): ReactNode;
  /** Asked before a press changes the page, which false prevents; and told, without `event`, when `activeTab` did. */
  onPageChange?(change: TabPress<PagerTab | undefined>): unknown;
}

/** One page out of several, with a bar of tabs along an edge. The owner draws the pages. */
export const Pager = componentFactory(
  'Pager',
  ({ Parent }) =>
    class Pager extends Parent {
      declare readonly props: PagerProps;
      static resolvableProps = ['tabs'] as const;
      override styleSheet = pagerStyles;

      override resolveState(args: ResolveArgs) {
        const { activeTab, defaultActiveTab } = this.props;
        return { ...super.resolveState(args), ...this.getState({ activeTab: activeTab ?? defaultActiveTab ?? 0 }) };
      }

      onPropUpdated_activeTab(activeTab: number | undefined): void {
        if (activeTab !== undefined) this.setActiveTab(activeTab);
      }

      setActiveTab(tabIndex: number, silent = false): void {
        if (tabIndex === this.getState('activeTab')) return;
        const announce = () => this.callProvidedCallback('onPageChange', { tab: this.props.tabs[tabIndex], tabIndex });
        // Only once drawn: the owner may be in the middle of its own drawing just now.
        this.setState({ activeTab: tabIndex }, silent ? undefined : () => this.runHandler(announce));
      }

      /** False when one of the callbacks refused. */
      async onTabPress(press: TabPress): Promise<false | undefined> {
        if ((await this.callProvidedCallback('onTabPress', press)) === false) return false;
        if (press.tabIndex === this.getState('activeTab')) return undefined;
        if ((await this.callProvidedCallback('onPageChange', press)) === false) return false;
        this.setState({ activeTab: press.tabIndex });
        return undefined;
      }

      renderPagerBar(placement: PagerBarPlacement): ReactNode {
        return (
          <PagerBar
            {...this.safePassProps(this.props)}
            activeTab={this.getState('activeTab')}
            direction={placement === 'north' || placement === 'south' ? 'horizontal' : 'vertical'}
            style={this.props.tabBarStyle}
            testID={undefined}
            onTabPress={this.onTabPress}
          />
        );
      }

      renderPage(pagerBarPlacement: PagerBarPlacement, children: ReactNode): ReactNode {
        const { tabs, pageContainerStyle, pageHeaderStyle } = this.props;
        const activeTab = this.getState('activeTab');
        const pageContainerNames = this.generateStyleNames(pagerBarPlacement, 'pageContainer');
        const args = { activeTab, tab: tabs[activeTab], children, pagerBarPlacement, pageContainerNames };
        return (
          <View role="tabpanel" style={this.style(pageContainerNames, pageContainerStyle)}>
            {this.hasProvidedCallback('renderPageHeader') && (
              <View style={this.style('pageHeader', pageHeaderStyle)}>
                {this.callProvidedCallback('renderPageHeader', args)}
              </View>
            )}
            {this.callProvidedCallback('renderPage', args)}
          </View>
        );
      }

      override render(children?: ReactNode): ReactNode {
        const { pagerBarPlacement: placement = 'north', showTabs = true, style, testID } = this.props;
        const bar = showTabs && this.renderPagerBar(placement);
        const isBarFirst = placement === 'north' || placement === 'west';
        return (
          <View style={this.style(this.generateStyleNames(placement, 'container'), style)} testID={testID}>
            {this.callProvidedCallback('renderBackground')}
            {isBarFirst && bar}
            {this.renderPage(placement, this.getChildren(children))}
            {!isBarFirst && bar}
          </View>
        );
      }
    },
);
