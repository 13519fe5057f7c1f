import type { ReactNode } from 'react';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import type { PageProps } from '#/ui/frame/base-pages/base-page';
import { FULL_PAGE_NO_SCROLLING } from '#/ui/frame/base-pages/base-page-styles';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { AdvocateAddPatientPanel } from '../advocate-add-patient-panel/advocate-add-patient-panel';

const advocateHomePageStyles = ombrixStyleFactory(() => FULL_PAGE_NO_SCROLLING);

/** The home of advocates. */
export const AdvocateNewPatientPage = pageFactory(
  'AdvocateNewPatientPage',
  {
    styles: advocateHomePageStyles,
    navigation: {
      advocateHome: {
        area: 'advocate',
        pageType: 'account',
        title: { term: 'new_patient' },
        firstInFlow: true,
        openTo: 'staff',
      },
    },
  },
  ({ Parent }) =>
    class AdvocateNewPatientPage extends Parent {
      static defaultProps: Partial<PageProps> = { disableSceneScrolling: true };

      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main">
            <AdvocateAddPatientPanel />
          </ContainerView>,
        );
      }
    },
);
