import type { ReactNode } from 'react';
import { type GestureResponderEvent, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import type { FlowStep, RouteInfo, RouteTitle } from '#/navigation/route-entry';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { Link } from '#/ui/toolkit/buttons/link/link';
import { landmark } from '#/ui/toolkit/buttons/touchable/spoken-state';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { headerBarStyles } from './header-bar-styles';

export interface HeaderBarProps extends BaseProps {
  routeInfo?: RouteInfo;
  title?: RouteTitle;
  back?: boolean;
  /** Shows the menu button. */
  sideMenu?: boolean;
  /** Asked before going back: false keeps the page. */
  onBack?: (press: { event?: GestureResponderEvent }) => unknown;
}

/** The bar above a page: back link, caption and menu button. */
export const HeaderBar = componentFactory(
  'HeaderBar',
  ({ Parent }) =>
    class HeaderBar extends Parent {
      declare readonly props: HeaderBarProps;
      override styleSheet = headerBarStyles;
      private isGoingBack = false;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState<{ pageSteps: FlowStep[] }>({ pageSteps: [] }) };
      }

      onPropUpdated_routeInfo(route: RouteInfo | undefined, old: RouteInfo | undefined): void {
        if (!route?.step || route.id === old?.id) return;
        this.getNavigationService()
          .getFlowSteps(route)
          .then((pageSteps) => this.setState({ pageSteps }), this.onComponentError);
      }

      getThisPageStep(): FlowStep | undefined {
        return this.getState('pageSteps').find(({ caption }) => caption === this.props.routeInfo?.step?.caption);
      }

      /** A second press while the page is still being asked would go back two pages. */
      async onBack(event?: GestureResponderEvent): Promise<void> {
        if (this.isGoingBack) return;
        this.isGoingBack = true;
        try {
          if ((await this.callProvidedCallback('onBack', { event })) !== false) await this.navigateBack();
        } finally {
          this.isGoingBack = false;
        }
      }

      onMenuPress(): void {
        this.getApp().toggleSideMenu();
      }

      override render(): ReactNode {
        const { title, back, sideMenu } = this.props;
        const step = this.getThisPageStep();
        const caption = step ? this.langTerm(step.caption) : this.formatVerbiageProp(title);
        if (!caption) return null;
        return (
          <View {...landmark('banner')} style={this.style('container', this.props.style)} testID="headerBar">
            <View style={this.style('side')}>
              {back && (
                <Link
                  eventID="back"
                  testID="back"
                  caption={this.langTerm('back')}
                  style={this.style('control', 'back')}
                  onPress={this.onBack}
                />
              )}
            </View>
            <View style={this.style('middle')}>
              <AdvancedText role="heading" headingLevel={1} numberOfLines={2} style={this.style('caption')}>
                {caption}
              </AdvancedText>
            </View>
            <View style={this.style('side')}>
              {sideMenu && (
                <IconButton
                  eventID="openSideMenu"
                  testID="openSideMenu"
                  icon="menu"
                  aria-label={this.langTerm('menu')}
                  size={this.styleProp('MENU_ICON_SIZE')}
                  containerStyle={this.style('control', 'menu')}
                  onPress={this.onMenuPress}
                />
              )}
            </View>
          </View>
        );
      }
    },
);
