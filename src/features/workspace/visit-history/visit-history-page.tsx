import type { ReactNode } from 'react';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { CompletedVisitsPanel } from '#/features/workspace/completed-visits-panel/completed-visits-panel';
import type { PageProps } from '#/ui/frame/base-pages/base-page';
import { FULL_PAGE_NO_SCROLLING } from '#/ui/frame/base-pages/base-page-styles';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';

const visitHistoryPageStyles = ombrixStyleFactory(() => FULL_PAGE_NO_SCROLLING);

/** The past visits of a patient's family, or of the practice. */
export const VisitHistoryPage = pageFactory(
  'VisitHistoryPage',
  {
    styles: visitHistoryPageStyles,
    navigation: {
      visitHistory: {
        pageType: 'visit',
        area: 'visitHistory',
        title: { term: 'visit_history' },
        firstInFlow: true,
        sideMenuItem: ({ isPatient, isFlow }) =>
          !isFlow('enrollment') && { order: isPatient ? 10 : 20, icon: 'reverse-clock' },
        next: ({ state, selectors }) => ({
          page: selectors.isCurrentUserAPatient(state) ? 'VisitInfoPage' : 'VisitSummaryPage',
        }),
      },
    },
  },
  ({ Parent }) =>
    class VisitHistoryPage extends Parent {
      /** A link may name the visit to look for. */
      declare readonly props: PageProps & { visitHistory?: string | number };
      static defaultProps = { disableSceneScrolling: true };

      onSelectVisit(): Promise<unknown> {
        return this.navigateNext();
      }

      override render(): ReactNode {
        const search = String(this.props.visitHistory ?? '');
        return super.render(
          <ContainerView layoutContext="main">
            <CompletedVisitsPanel
              key={search}
              grouped={false}
              forcePatientView
              defaultSearchText={search}
              onSelectVisit={this.onSelectVisit}
            />
          </ContainerView>,
        );
      }
    },
);
