import type { ReactNode } from 'react';
import type { ComponentContext } from '#/component/component-context';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import { type FlowName, nameMatches, type PageName } from '#/component/route-names';
import type { IconName } from '#/core/icons/icon-map';
import type { StyleValue } from '#/framework/theme/style';
import type { RouteInfo } from '#/navigation/route-entry';
import { Button } from '#/ui/toolkit/buttons/button/button';
import type { ButtonProps } from '#/ui/toolkit/buttons/button/button-props';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import type { HeaderText } from '#/ui/toolkit/layout/page-header/header-lines';
import { slateStyles } from './slate-styles';

export interface SlateHeaderProps {
  /** The route's title unless given. */
  pageTitle?: HeaderText;
  pageTitleStyle?: StyleValue;
  pageDescription?: HeaderText;
  pageDescriptionStyle?: StyleValue;
  /** The route's icon unless given. */
  pageIcon?: IconName;
  pageIconStyle?: StyleValue;
  pageHeaderStyle?: StyleValue;
}

export interface SlateProps extends BaseProps, SlateHeaderProps {
  /** Views; a dialog also takes a function. */
  children?: unknown;
  routeInfo?: RouteInfo;
}

const HEADER_KEYS = [
  'pageTitle',
  'pageTitleStyle',
  'pageDescription',
  'pageDescriptionStyle',
  'pageIcon',
  'pageIconStyle',
  'pageHeaderStyle',
] as const;

/** The base of every page and modal. What is inside finds it with `getParentPage`. */
export const Slate = componentFactory(
  'Slate',
  ({ Parent }) =>
    class Slate extends Parent {
      declare readonly props: SlateProps;
      static resolvableProps = HEADER_KEYS;
      override styleSheet = slateStyles;

      override provideContext(): ComponentContext {
        return { ...super.provideContext(), page: this };
      }

      /** The properties for a `PageHeader`. Later overrides win; a missing value never clears an earlier one. */
      getPageHeaderProps(...overrides: (SlateHeaderProps | null | undefined)[]): SlateHeaderProps {
        const { props } = this;
        const own: SlateHeaderProps = {
          pageHeaderStyle: this.style('pageHeader', props.pageHeaderStyle),
          pageTitle: props.pageTitle ?? this.getPageCaption(),
          pageTitleStyle: this.style('pageTitleText', props.pageTitleStyle),
          pageDescription: props.pageDescription,
          pageDescriptionStyle: this.style('pageDescriptionText', props.pageDescriptionStyle),
          pageIcon: props.pageIcon ?? props.routeInfo?.icon,
          pageIconStyle: this.style('pageHeaderIcon', props.pageIconStyle),
        };
        const entries = [own, ...overrides].flatMap((source) =>
          HEADER_KEYS.map((key) => [key, source?.[key]] as const),
        );
        return Object.fromEntries(entries.filter(([, value]) => value !== undefined && value !== null));
      }

      /** The text of the route's title; nothing where it has none. */
      getPageCaption(): string | undefined {
        const { routeInfo } = this.props;
        return (
          (routeInfo && this.formatVerbiageProp(this.getNavigationService().getPageCaption(routeInfo))) || undefined
        );
      }

      onBack(): unknown {
        return this.navigateBack();
      }

      /** Nothing unless forced, since the header bar's link is the usual way back. Later overrides win. */
      renderGoBackButton(force?: boolean, ...overrides: (ButtonProps | null | undefined)[]): ReactNode {
        if (!force || !this.canNavigateBack()) return null;
        const props: ButtonProps = Object.assign({}, ...overrides);
        return <Button caption={this.langTerm('back')} testID="back" onPress={this.onBack} {...props} />;
      }

      isCurrentFlow(flow: FlowName | RegExp): boolean {
        return nameMatches(this.props.routeInfo?.flow, flow);
      }

      isCurrentPage(page: PageName | RegExp): boolean {
        return nameMatches(this.props.routeInfo?.page, page);
      }

      isCurrentRoute(flow: FlowName | RegExp, page: PageName | RegExp): boolean {
        return this.isCurrentFlow(flow) && this.isCurrentPage(page);
      }

      override render(children?: ReactNode): ReactNode {
        return (
          <ContainerView style={this.style('pageContainer', this.props.style)} testID={this.props.testID}>
            {this.getChildren(children)}
          </ContainerView>
        );
      }
    },
);
