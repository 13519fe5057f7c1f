import { createRef, type ReactElement, type ReactNode } from 'react';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import type { InstanceOf } from '#/framework/component/types';
import type { PageProps } from '#/ui/frame/base-pages/base-page';
import { FULL_PAGE_NO_SCROLLING } from '#/ui/frame/base-pages/base-page-styles';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { MyAccountPanel } from './my-account-panel';

const myAccountPageStyles = ombrixStyleFactory(() => FULL_PAGE_NO_SCROLLING);

/** Where people look after their account. Back leads from an open panel to the list first. */
export const MyAccountPage = pageFactory(
  'MyAccountPage',
  {
    styles: myAccountPageStyles,
    navigation: {
      account: {
        area: 'account',
        title: { term: 'my_account' },
        // Patients have their pages in the menu one by one.
        sideMenuItem: ({ isFlow, isPatient }) => !isPatient && !isFlow('enrollment') && { order: 40, icon: 'user' },
      },
    },
  },
  ({ Parent }) =>
    class MyAccountPage extends Parent {
      declare readonly props: PageProps & { areaSubMode?: string | null };
      static defaultProps = { disableSceneScrolling: true };
      private readonly panel = createRef<InstanceOf<typeof MyAccountPanel>>();

      onBackToList(): false | undefined {
        if (!this.panel.current?.getActiveTab()) return undefined;
        this.panel.current.openTab();
        return false;
      }

      onTabChange(): void {
        this.forceUpdate();
      }

      override renderPageHeaderBar(): ReactElement | null {
        const tab = this.panel.current?.getActiveTab();
        return super.renderPageHeaderBar({
          onBack: this.onBackToList,
          ...(tab && { title: { term: tab.caption }, back: true }),
        });
      }

      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main">
            <MyAccountPanel ref={this.panel} areaSubMode={this.props.areaSubMode} onTabChange={this.onTabChange} />
          </ContainerView>,
        );
      }
    },
);
