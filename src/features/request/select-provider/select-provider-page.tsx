import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { ResolveArgs } from '#/component/store-binding';
import { isVisitUnscheduled, isVisitUnsubmitted } from '#/core/domain/visit-states';
import type { UserRecord } from '#/core/records/user';
import { NoProviders } from '#/features/request/no-providers/no-providers';
import { ProviderFilterBar } from '#/features/request/provider-filter-bar/provider-filter-bar';
import type { FilterChange } from '#/ui/fields/filter-bar/filter-bar';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { DataSource } from '#/ui/toolkit/lists/data-source/data-source';
import type {
  DataSourceFooterArgs,
  DataSourceRowArgs,
  LoadAnswer,
  LoadRequest,
} from '#/ui/toolkit/lists/data-source/data-source-types';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { AddRow } from '../add-row';
import { selectProviderEntry } from './select-provider-entry';
import { selectProviderStyles } from './select-provider-styles';

const FEWEST_TO_SEARCH = 10;

export const SelectProviderPage = pageFactory(
  'SelectProviderPage',
  {
    styles: selectProviderStyles,
    mixins: [DataSource<UserRecord>],
    navigation: {
      requestVisit: { ...selectProviderEntry, next: { page: 'VisitDetailsPage' } },
      editVisit: {
        ...selectProviderEntry,
        next: ({ state, selectors }) => ({
          page: isVisitUnsubmitted(selectors.getCurrentVisit(state))
            ? 'GeneralAllergiesQuestionPage'
            : 'ScheduleVisitPage',
        }),
      },
    },
  },
  ({ Parent }) =>
    class SelectProviderPage extends Parent {
      private search: string | null = null;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          visitType: selectors.getCurrentVisitType(state),
          providers: selectors.getCurrentVisitTypeProviders(state),
          acceptFirstAvailable: selectors.getVisitTypePreference(state, 'accept_first_available', false),
        };
      }

      override getDataSourceItems(): readonly UserRecord[] {
        return this.getState('providers');
      }

      override dataSourceIsResponsive(): boolean {
        return true;
      }

      override dataSourceShouldInvalidateItemCache(item: UserRecord, previous: UserRecord): boolean {
        return (['id', 'is_available', 'is_scheduling_available'] as const).some((key) => item[key] !== previous[key]);
      }

      override async onDataSourceLoadItems({
        offset,
        limit,
        onlyIDs,
      }: LoadRequest<UserRecord>): Promise<LoadAnswer<UserRecord>> {
        const { search } = this;
        const hadProviders = this.dataSourceHasAnyItems();
        const query = {
          visitType: this.getState('visitType'),
          search,
          fields: onlyIDs ? ['id', 'user_id'] : undefined,
        };
        const { data, meta } = await this.ombrixAPI('getVisitTypeMemberships', { ...query, offset, limit });
        if (!onlyIDs) await this.getStore().multiDispatchUpdate({ data });

        const total = meta.total_visit_type_memberships;
        if (hadProviders && total === 0 && !search && !this.hasBeenLeft()) {
          const message = this.langTerm('no_providers_available_for_this_visit_type');
          await this.navigateTo({ page: 'VisitTypePage', reset: true, toast: { type: 'error', message } });
        }
        const totalInSet = meta.total_visit_type_memberships_in_set ?? data.users.length;
        return this.dataSourceLoadedItemsResponse(data.users, total, totalInSet);
      }

      onFiltersChanged({ filters }: FilterChange): Promise<unknown> {
        this.search = filters.search;
        // Should the search fail, those of the former one must not pass for its answer.
        this.setDataSourceItemFilterIDs([]);
        return this.dataSourceLoadItems({ loadType: 'refresh', awaitingState: 'list' });
      }

      addMoreProviders(): Promise<unknown> {
        return this.navigateTo({ flow: 'practiceOrgs' });
      }

      override renderDataSourceRow({ item, index }: DataSourceRowArgs<UserRecord>): ReactNode {
        const { visit, chosenProviderID } = this.getState();
        const waiting = this.isWaiting('transition') && item.id === chosenProviderID;
        return this.renderProviderRow(item, 0, index, waiting, {
          hideWaitTime: false,
          // A visit that exists already keeps its kind.
          disableSeeNow: isVisitUnscheduled(visit),
          disableSchedule: isVisitUnsubmitted(visit),
          style: this.style('providerRow'),
        });
      }

      override renderDataSourceFooter(args?: DataSourceFooterArgs): ReactNode {
        const mayJoinMore = Boolean(this.getState('currentUser')?.available_practice_ids?.length);
        if (!mayJoinMore || this.dataSourceShouldRenderDefaultWaitingFooter())
          return super.renderDataSourceFooter(args);
        return (
          <>
            {this.renderDataSourceSeparator()}
            <AddRow
              eventID="addMoreProviders"
              caption={this.langTerm('add_more_providers')}
              onPress={this.addMoreProviders}
            />
          </>
        );
      }

      renderFirstAvailable(): ReactNode {
        const { acceptFirstAvailable, providers, visit } = this.getState();
        const isOffered = acceptFirstAvailable && providers.some((provider) => provider.is_available);
        if (!isOffered || isVisitUnscheduled(visit)) return null;
        return (
          <NavigationButtons vertical>
            <Button
              eventID="selectFirstAvailable"
              testID="selectFirstAvailable"
              caption={this.langTerm('first_available')}
              onPress={this.selectFirstAvailable}
            />
          </NavigationButtons>
        );
      }

      renderNotice(text: string): ReactNode {
        return (
          <View style={this.style('notice')}>
            <Icon icon="search-documents" style={this.style('noticeIcon')} />
            <AdvancedText role="status" style={this.style('noticeText')}>
              {text}
            </AdvancedText>
          </View>
        );
      }

      renderProviders(): ReactNode {
        if (this.isWaiting('initial', 'list'))
          return <LoadingSpinner size="large" containerStyle={this.style('notice')} />;
        if (this.getDataSourceFailure()) return this.renderDataSource();
        if (!this.dataSourceHasAnyItems() && !this.search) return <NoProviders />;
        if (!this.dataSourceHasItems()) return this.renderNotice(this.langTerm('sorry_no_providers_were_found'));
        return this.renderDataSource();
      }

      override render(): ReactNode {
        // The choice was made here before, and its answer is still on the way.
        if (this.getState('isRequesting') && !this.isWaiting('transition')) {
          return super.render(
            <ContainerView layoutContext="main">
              <LoadingSpinner size="large" containerStyle={this.style('notice')} />
            </ContainerView>,
          );
        }
        const canSearch = Boolean(this.search) || this.getDataSourceItemTotal() >= FEWEST_TO_SEARCH;
        return super.render(
          <ContainerView layoutContext="main">
            {this.renderFirstAvailable()}
            {canSearch && <ProviderFilterBar onChange={this.onFiltersChanged} />}
            {this.renderProviders()}
          </ContainerView>,
        );
      }
    },
);
