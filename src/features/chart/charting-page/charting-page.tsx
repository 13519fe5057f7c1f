import { createRef, type ReactElement, type ReactNode } from 'react';
import type { ResolveArgs } from '#/component/store-binding';
import type { InstanceOf } from '#/framework/component/types';
import { AccountBasePage } from '#/ui/frame/base-pages/account-base-page';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { inVisitFlows } from '#/ui/frame/pages/visit-flows';
import { PatientRow } from '#/ui/people/patient-row/patient-row';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { ChartFragment } from '../chart-fragment/chart-fragment';

const entry = {
  // A chart is higher than the screen, so the page scrolls in every flow.
  parentPage: AccountBasePage,
  title: { term: 'charting' },
  hasSideMenu: false,
  openTo: 'staff',
  about: 'visit',
} as const satisfies PageEntry;

/** The provider's notes on the current visit, which stay open for changes however long ago it was. */
export const ChartingPage = pageFactory(
  'ChartingPage',
  {
    navigation: inVisitFlows(entry),
  },
  ({ Parent }) =>
    class ChartingPage extends Parent {
      private readonly chartFragment = createRef<InstanceOf<typeof ChartFragment>>();

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          visit: selectors.getCurrentVisit(state),
          patient: selectors.getCurrentVisitPatient(state),
        };
      }

      navigationBackHandler(): false | undefined {
        return this.chartFragment.current?.onBack();
      }

      override renderPageHeaderBar(): ReactElement | null {
        return super.renderPageHeaderBar({ onBack: this.navigationBackHandler });
      }

      async onSigned(): Promise<void> {
        await this.navigateBack();
      }

      onSaved(): void {
        this.showToastSuccess(this.langTerm('notes_saved_successfully'));
      }

      override render(): ReactNode {
        const { visit, patient } = this.getState();
        return super.render(
          <ContainerView layoutContext="main">
            {patient && <PatientRow patient={patient} />}
            <ChartFragment
              key={visit?.id}
              ref={this.chartFragment}
              visit={visit}
              onSignNow={this.onSigned}
              onSignLater={this.onSigned}
              onSaveNow={this.onSaved}
            />
          </ContainerView>,
        );
      }
    },
);
