import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { isPatientUser } from '#/core/domain/roles';
import type { IconName } from '#/core/icons/icon-map';
import type { VisitRecord } from '#/core/records/visit';
import { NONE } from '#/core/utils/lists';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { PanelBase, type PanelContentArgs } from '#/ui/toolkit/layout/panel-base/panel-base';
import { DataSource } from '#/ui/toolkit/lists/data-source/data-source';
import type { DataSourceRowArgs, LoadAnswer, LoadRequest } from '#/ui/toolkit/lists/data-source/data-source-types';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { VisitOpening } from '#/ui/visits/visit-opening';
import { VisitRow, type VisitRowProps } from '#/ui/visits/visit-row/visit-row';
import { loadVisitIDs, loadVisitPage, VISITS_PER_PAGE, type VisitList, type VisitPageQuery } from './load-visit-page';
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

      override resolveState(args: ResolveArgs) {
        const currentUser = args.selectors.getCurrentUser(args.state);
        return {
          ...super.resolveState(args),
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

      /** For a list of another kind. */
      fetchVisits(query: Parameters<VisitList['fetchVisits']>[0]): ReturnType<VisitList['fetchVisits']> {
        return this.ombrixAPI('getVisits', query);
      }

      /** A row offers the actions whose callbacks are among these. */
      getVisitRowProps(): Partial<VisitRowProps> {
        return {};
      }

      getEmptyListTexts(): EmptyListTexts {
        const message = this.langTerm('no_items_found');
        return { emptyIcon: 'calendar-without-numbers', emptyMessage: message, noItemsFoundMessage: message };
      }

      override getDataSourcePageSize(): number {
        return VISITS_PER_PAGE;
      }

      override onDataSourceLoadItems({ onlyIDs, page }: LoadRequest<VisitRecord>): Promise<LoadAnswer<VisitRecord>> {
        const query = { ...this.getVisitQuery(), page };
        if (!onlyIDs) return loadVisitPage(this, query);
        return this.loadShownVisits(query, this.countShownPages() * VISITS_PER_PAGE);
      }

      /** Loads which visits come first by now, and in which order. */
      loadShownVisits(query: VisitPageQuery, limit: number): Promise<LoadAnswer<VisitRecord>> {
        return loadVisitIDs(this, query, limit);
      }

      /** With fewer, the rows below would go from under whoever has scrolled to them. */
      private countShownPages(): number {
        const count = this.getDataSourceItemFilterIDs()?.length ?? 0;
        return Math.max(Math.ceil(count / VISITS_PER_PAGE), 1);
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
        const isEmptyRoom = this._shouldRenderEmptyRoomMessage();
        if (!isEmptyRoom && this.isWaiting('dataSource')) return this.renderLoadingSpinner();

        const { emptyIcon, emptyMessage, noItemsFoundMessage } = this.getEmptyListTexts();
        return (
          <View style={this.style('emptyContainer')}>
            <Icon icon={isEmptyRoom ? emptyIcon : 'search-documents'} style={this.style('emptyIcon')} />
            {isEmptyRoom && (
              <AdvancedText style={this.style('emptyTitle')}>
                {this.langTerm('hi_first_name', {
                  first_name: this.getState('currentUser')?.first_name || this.langTerm('no_name'),
                })}
              </AdvancedText>
            )}
            <AdvancedText style={this.style('emptyMessage')}>
              {isEmptyRoom ? emptyMessage : noItemsFoundMessage}
            </AdvancedText>
          </View>
        );
      }

      override renderContent({ children, waiting }: PanelContentArgs): ReactNode {
        if (this.isWaiting('initial')) return this.renderLoadingSpinner();
        return (
          <View style={this.style('contentContainer')}>
            {this.renderDataSource()}
            {children}
            {waiting && this.renderLoadingSpinner()}
            {this.getState('isOpening') && !waiting && (
              <View style={this.style('loadingSpinnerContainer', 'openingCover')}>
                <LoadingSpinner size="large" />
              </View>
            )}
          </View>
        );
      }
    },
  { parent: PanelBase, mixins: [DataSource<VisitRecord>, VisitOpening] },
);
