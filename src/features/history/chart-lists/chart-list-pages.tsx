import type { ReactNode } from 'react';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { CHART_SECTIONS, type ChartSection, getPageAfter } from '../chart-sections';
import { MedicalChartFragment } from '../medical-chart-fragment/medical-chart-fragment';
import { inHistoryFlows, SectionPage } from '../section-page';

const chartListPageStyles = ombrixStyleFactory((theme) => ({
  listTitle: { fontSize: theme.FONT_SIZE_XMEDIUM, padding: theme.DEFAULT_PADDING },
}));

/** The page that lists a section's entries. */
function defineListPage(section: ChartSection): void {
  const next = getPageAfter(section);
  pageFactory(
    `${section.name}Page`,
    {
      styles: chartListPageStyles,
      mixins: [SectionPage],
      navigation: inHistoryFlows(section.key, next, { title: { term: section.title }, next: { page: next } }),
    },
    ({ Parent }) =>
      class ChartListPage extends Parent {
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
