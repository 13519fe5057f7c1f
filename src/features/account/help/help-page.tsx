import type { ReactNode } from 'react';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import type { SideMenuItemArgs } from '#/navigation/route-entry';
import { FULL_PAGE_NO_SCROLLING } from '#/ui/frame/base-pages/base-page-styles';
import { HelpFragment } from '#/ui/frame/help-fragment/help-fragment';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';

const helpPageStyles = ombrixStyleFactory((theme) => ({
  ...FULL_PAGE_NO_SCROLLING,
  help: { flexGrow: 1, flexShrink: 1, flexBasis: 0, paddingTop: theme.DEFAULT_PADDING },
}));

/** The menu has one of the two items at a time. */
const menuItemWhile =
  (isEnrolling: boolean) =>
  ({ isFlow }: SideMenuItemArgs) =>
    isFlow('enrollment') === isEnrolling && ({ order: 80, icon: 'help' } as const);

const entry = { area: 'help', title: { term: 'help' } } as const;

/** The practice's help, or the ways to reach support. Open to people who can't sign in here, too. */
export const HelpPage = pageFactory(
  'HelpPage',
  {
    styles: helpPageStyles,
    navigation: {
      account: { ...entry, sideMenuItem: menuItemWhile(false) },
      enrollment: { ...entry, sideMenuItem: menuItemWhile(true) },
      notSupported: { ...entry, pageType: 'account', authorizationRequired: false },
    },
  },
  ({ Parent }) =>
    class HelpPage extends Parent {
      static defaultProps = { disableSceneScrolling: true };

      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main">
            <HelpFragment containerStyle={this.style('help')} />
          </ContainerView>,
        );
      }
    },
);
