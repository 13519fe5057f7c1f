import type { ReactNode } from 'react';
import type { ResolveArgs } from '#/component/store-binding';
import { canUserModifyData } from '#/core/domain/users';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { CHART_SECTIONS, type ChartSection, getPageAfter, questionsShouldMountFactory } from '../chart-sections';
import { MedicalChartFragment } from '../medical-chart-fragment/medical-chart-fragment';

const chartListPageStyles = ombrixStyleFactory('features/history/chart-lists/chart-list-pages', (theme) => ({
  listTitle: { fontSize: theme.FONT_SIZE_XMEDIUM, padding: theme.DEFAULT_PADDING },
}));

/** The page that lists a section's entries. */
function defineListPage(section: ChartSection): void {
  const entry = {
    pageType: 'account',
    title: { term: section.title },
    hasSideMenu: false,
    about: 'patient',
    next: { page: getPageAfter(section) },
  } satisfies PageEntry;
  const requestEntry = {
    ...entry,
    area: 'requestForm',
    openTo: 'enrolled',
    about: 'request',
    shouldMount: questionsShouldMountFactory(section.key),
  } satisfies PageEntry;

  pageFactory(
    `${section.name}Page`,
    {
      styles: chartListPageStyles,
      navigation: {
        account: { ...entry, area: 'account' },
        requestVisit: requestEntry,
        scheduleVisit: requestEntry,
        confirmVisit: requestEntry,
        editVisit: requestEntry,
        providerHome: { ...entry, area: 'waitingRoom' },
        visitHistory: entry,
        visit: { ...entry, area: 'visit' },
      },
    },
    ({ Parent }) =>
      class ChartListPage extends Parent {
        override resolveState(args: ResolveArgs) {
          const { state, selectors } = args;
          const selectedUser = selectors.getChartPatient(state);
          return {
            ...super.resolveState(args),
            selectedUser,
            editMode: canUserModifyData(selectedUser, selectors.getCurrentUser(state)),
          };
        }

        onNext(): Promise<unknown> {
          return this.isCurrentFlow('account') ? this.navigateBack() : this.navigateNext();
        }

        override render(): ReactNode {
          const { selectedUser, editMode } = this.getState();
          const items = this.langTerm(section.itemNamePlural);
          return super.render(
            <ContainerView layoutContext="main">
              <AdvancedText role="heading" style={this.style('listTitle')}>
                {this.langTerm('list_of_items', { items })}
              </AdvancedText>
              <MedicalChartFragment
                user={selectedUser}
                editMode={editMode}
                dataKey={section.key}
                itemName={this.langTerm(section.itemName)}
                itemNamePlural={items}
                currentFlow={this.props.routeInfo?.flow}
                onNext={this.onNext}
                onBack={() => this.navigateBack()}
              />
            </ContainerView>,
          );
        }
      },
  );
}

CHART_SECTIONS.forEach(defineListPage);
