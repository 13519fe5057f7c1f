import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { ComponentContext } from '#/component/component-context';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import type { Style } from '#/framework/theme/style';
import type { StyleRequest } from '#/framework/theme/style-sheet-builder';
import { getCurrentSidebarMode, getCurrentSidebarSubMode } from '#/store/selectors/side-bar';
import { Modal } from '#/ui/toolkit/dialogs/modal/modal';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { AboveKeyboard } from '#/ui/toolkit/layout/above-keyboard/above-keyboard';
import { type PageArgs, Pager, type PagerTab } from '#/ui/toolkit/layout/pager/pager';
import { ModalManager } from '#/ui/toolkit/overlays/modal-manager/modal-manager';
import { ModalStackHandler } from '#/ui/toolkit/overlays/modal-stack-handler';
import { sideBarContentStyles } from './side-bar-content-styles';
import type { SideBarPage } from './side-bar-page';

export interface SideBarContentProps extends BaseProps {
  pages: readonly SideBarPage[];
  /** Whether the drawer is open. */
  isOpen: boolean;
}

/**
 * What the visit side bar's drawer shows: one of the pages that go with what is selected. The dialogs of its panels
 * live on a stack of their own, which goes with the side bar.
 */
export const SideBarContent = componentFactory(
  'SideBarContent',
  ({ Parent }) =>
    class SideBarContent extends Parent {
      declare readonly props: SideBarContentProps;
      override styleSheet = sideBarContentStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const place = { mode: getCurrentSidebarMode(state), subMode: getCurrentSidebarSubMode(state) };
        const shown = this.props.pages.filter((page) => page.shouldShow({ ...place, state, selectors }));
        return {
          ...super.resolveState(args),
          ...this.getState<{ selectedTabID?: string }>({ selectedTabID: undefined }),
          ...place,
          // As text, the list causes a redraw only when it differs.
          shownTabIDs: place.mode === 'unknown' ? '' : shown.map(({ tabID }) => tabID).join(),
          subject: `${state.data.session.visit.visitID}/${state.data.session.currentlySelectedPatientID}`,
        };
      }

      override provideContext(): ComponentContext {
        return { ...super.provideContext(), sidebar: this, modalContext: this };
      }

      /** A dialog takes the side bar's whole width. */
      childStyleHelper(component: object, { styleName, style }: StyleRequest): Style {
        const isDialog = styleName === 'container' && component instanceof Modal.getComponentClass();
        return isDialog ? { ...style, ...this.style('containerModalOverride') } : style;
      }

      onPropUpdated_isOpen(isOpen: boolean): void {
        if (isOpen) this.popAllModals();
        const { dispatch, actions } = this.getStore();
        void dispatch(actions.updateUISideBarIsOpen(isOpen));
      }

      /** Another visit or patient begins at the first page. */
      onStateUpdated_subject(): void {
        this.setState({ selectedTabID: undefined });
      }

      /** A page that is not among those shown changes nothing. */
      selectTab(tabID: string | undefined): void {
        if (this.getShownPages().some((page) => page.tabID === tabID)) this.setState({ selectedTabID: tabID });
      }

      private getShownPages(): SideBarPage[] {
        const tabIDs = this.getState('shownTabIDs').split(',');
        return this.props.pages.filter(({ tabID }) => tabIDs.includes(tabID));
      }

      private renderPage({ activeTab }: PageArgs): ReactNode {
        const { mode, subMode } = this.getState();
        const page = this.getShownPages()[activeTab];
        return (
          page && (
            <View key={page.tabID} style={this.style('pageContainer')} testID={page.testID}>
              {page.renderPanel({ title: this.langTerm(page.title), mode, subMode })}
            </View>
          )
        );
      }

      override render(): ReactNode {
        const { mode, selectedTabID } = this.getState();
        const pages = this.getShownPages();
        const tabs: PagerTab[] = pages.map(({ icon, title }) => ({ icon, caption: this.langTerm(title) }));
        return (
          <AboveKeyboard style={this.style('container')}>
            {mode === 'unknown' ? (
              <LoadingSpinner size="large" containerStyle={this.style('sidebarSpinner')} />
            ) : (
              <Pager
                pagerBarPlacement="south"
                showTabs={pages.length > 1}
                tabs={tabs}
                activeTab={Math.max(
                  pages.findIndex(({ tabID }) => tabID === selectedTabID),
                  0,
                )}
                renderPage={this.renderPage}
                onPageChange={({ tabIndex }) => this.selectTab(pages[tabIndex]?.tabID)}
              />
            )}
            <ModalManager autoClose={false} modals={this.getModals()} />
          </AboveKeyboard>
        );
      }
    },
  { mixins: [ModalStackHandler] },
);
