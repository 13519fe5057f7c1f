import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { isPatientUser } from '#/core/domain/roles';
import type { IconName } from '#/core/icons/icon-map';
import type { VisitRecord } from '#/core/records/visit';
import { NONE } from '#/store/toolkit/create-selector';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { PanelBase, type PanelContentArgs } from '#/ui/toolkit/layout/panel-base/panel-base';
import { DataSource } from '#/ui/toolkit/lists/data-source/data-source';
import type { DataSourceRowArgs, LoadAnswer, LoadRequest } from '#/ui/toolkit/lists/data-source/data-source-types';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { VisitRow, type VisitRowProps } from '#/ui/visits/visit-row/visit-row';
import { loadVisitIDs, loadVisitPage, type VisitPageQuery } from './load-visit-page';
import { visitViewPanelStyles } from './visit-view-panel-styles';

export interface EmptyListTexts {
  emptyIcon: IconName;
  /** The server has no visits at all. */
  emptyMessage: string;
  /** It has some, but none is to be shown. */
  noItemsFoundMessage: string;
}

/**
 * The base of the lists of visits, which the server pages and push events keep current. A list supplies
 * `getDataSourceItems`, `getVisitQuery`, `getVisitRowProps` and `getEmptyListTexts`.
 */
export const VisitViewPanel = componentFactory(
  'VisitViewPanel',
  ({ Parent }) =>
    class VisitViewPanel extends Parent {
      override styleSheet = visitViewPanelStyles;
      /** The visit pressed last, while it loads. */
      private opening: { visit: VisitRecord } | undefined;

      override resolveState(args: ResolveArgs) {
        const currentUser = args.selectors.getCurrentUser(args.state);
        return {
          ...super.resolveState(args),
          ...this.getState<{ loadFailure: string | null; isOpening: boolean }>({ loadFailure: null, isOpening: false }),
          currentUser,
          isPatient: isPatientUser(currentUser),
        };
      }

      override dataSourceIsResponsive(): boolean {
        return true;
      }

      /** The stored visits that the list may show. */
      override getDataSourceItems(): readonly VisitRecord[] {
        return NONE;
      }

      getVisitQuery(): Omit<VisitPageQuery, 'page'> {
        return {};
      }

      /** A row offers the actions whose callbacks are among these. */
      getVisitRowProps(): Partial<VisitRowProps> {
        return {};
      }

      getEmptyListTexts(): EmptyListTexts {
        const message = this.langTerm('no_items_found');
        return { emptyIcon: 'desk-with-monitor', emptyMessage: message, noItemsFoundMessage: message };
      }

      override async onDataSourceLoadItems(
        request: LoadRequest<VisitRecord>,
      ): Promise<LoadAnswer<VisitRecord> | undefined> {
        const load = request.onlyIDs ? loadVisitIDs : loadVisitPage;
        try {
          const answer = await load(this, { ...this.getVisitQuery(), page: request.page });
          this.setState({ loadFailure: null });
          return answer;
        } catch (error) {
          this.setState({ loadFailure: this.getErrorMessage(error) });
          throw error;
        }
      }

      /**
       * Loads the visit into the session and then shows its page: not when the load fails, which is told, and not
       * when the person has chosen another visit or left the list meanwhile.
       */
      openVisit(visit: VisitRecord, showPage: () => unknown): void {
        if (this.opening?.visit.id === visit.id) return;
        const opening = { visit };
        const isWanted = () => this.opening === opening && this.isOnShownPage();
        this.opening = opening;
        this.setState({ isOpening: true });

        this.runHandler(async () => {
          try {
            if ((await this.selectVisit(visit, isWanted)) && isWanted()) await showPage();
          } catch (error) {
            if (isWanted()) this.showToastError(error);
          } finally {
            if (this.opening === opening) this.abandonOpening();
          }
        });
      }

      abandonOpening(): void {
        this.opening = undefined;
        this.setState({ isOpening: false });
      }

      /** False when another visit has taken the session meanwhile. */
      private async selectVisit(visit: VisitRecord, isWanted: () => boolean): Promise<boolean> {
        this.triggerAnalyticsEvent({
          action: 'selected',
          actionTarget: 'visit',
          targetType: 'row',
          value: visit.id,
          extraData: [visit.id, visit.patient_id],
        });
        void this.resetVisit();
        await this.loadVisitIntoSession(visit, { awaitingState: 'loadVisit', isWanted });
        return this.getStore(({ state, selectors }) => selectors.getCurrentVisitID(state)) === visit.id;
      }

      private isOnShownPage(): boolean {
        return this.canUpdateState() && !this.getParentPage()?.hasBeenLeft?.();
      }

      async resetVisit(): Promise<void> {
        await this.getStore(({ actions, multiDispatch }) =>
          multiDispatch([
            actions.resetSessionVisit(),
            actions.resetSessionCurrentlySelectedPatientID(),
            actions.resetSessionCurrentlySelectedVisitID(),
          ]),
        );
      }

      override renderDataSourceRow({ item, index, key }: DataSourceRowArgs<VisitRecord>): ReactNode {
        const isPatient = this.getState('isPatient');
        return (
          <VisitRow
            key={key}
            visit={item}
            isPatient={isPatient}
            showWaitingTime
            {...this.getVisitRowProps()}
            index={index}
          />
        );
      }

      _shouldRenderEmptyRoomMessage(): boolean {
        return !this.dataSourceHasAnyItems();
      }

      override renderDataSourceEmptyList(): ReactNode {
        const { currentUser, loadFailure } = this.getState();
        // After a failure nobody knows whether the list is empty.
        if (loadFailure) return null;
        const isEmptyRoom = this._shouldRenderEmptyRoomMessage();
        if (!isEmptyRoom && this.isWaiting('dataSource')) return this.renderLoadingSpinner();

        const { emptyIcon, emptyMessage, noItemsFoundMessage } = this.getEmptyListTexts();
        return (
          <View style={this.style('emptyContainer')}>
            <Icon icon={isEmptyRoom ? emptyIcon : 'search-documents'} style={this.style('emptyIcon')} />
            {isEmptyRoom && (
              <AdvancedText style={this.style('emptyTitle')}>
                {this.langTerm('hi_first_name', { first_name: currentUser?.first_name || this.langTerm('no_name') })}
              </AdvancedText>
            )}
            <AdvancedText style={this.style('emptyMessage')}>
              {isEmptyRoom ? emptyMessage : noItemsFoundMessage}
            </AdvancedText>
          </View>
        );
      }

      private renderLoadFailure(message: string): ReactNode {
        return (
          <View style={this.style('failure')}>
            <AdvancedText role="alert" style={this.style('failureText')}>
              {message}
            </AdvancedText>
            <Button
              type="link"
              eventID="retry"
              caption={this.langTerm('try_again')}
              onPress={this._onDataSourceRefresh}
            />
          </View>
        );
      }

      override renderContent({ children, waiting }: PanelContentArgs): ReactNode {
        if (this.isWaiting('initial')) return this.renderLoadingSpinner();
        const { loadFailure, isOpening } = this.getState();
        return (
          <View style={this.style('contentContainer')}>
            {loadFailure ? this.renderLoadFailure(loadFailure) : null}
            {this.renderDataSource()}
            {children}
            {waiting && this.renderLoadingSpinner()}
            {isOpening && !waiting && (
              <View style={this.style('loadingSpinnerContainer', 'openingCover')}>
                <LoadingSpinner size="large" />
              </View>
            )}
          </View>
        );
      }
    },
  { parent: PanelBase, mixins: [DataSource<VisitRecord>] },
);
