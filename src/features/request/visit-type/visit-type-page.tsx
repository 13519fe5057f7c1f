import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { ResolveArgs } from '#/component/store-binding';
import type { ID } from '#/core/records/id';
import { NoProviders } from '#/features/request/no-providers/no-providers';
import { SingleChoice } from '#/features/request/single-choice';
import { VisitTypeRow, type VisitTypeSelection } from '#/features/request/visit-type-row/visit-type-row';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { stayOnFailure } from '../entry-checks';
import { chooseVisitType, loadVisitTypes } from './visit-type-choice';

const entry = {
  pageType: 'patient-home',
  area: 'visitType',
  title: { term: 'visit_type' },
  openTo: 'enrolled',
} satisfies PageEntry;

export const VisitTypePage = pageFactory(
  'VisitTypePage',
  {
    mixins: [SingleChoice],
    navigation: {
      requestVisit: { ...entry, next: { page: 'SelectProviderPage' }, willMount: stayOnFailure(loadVisitTypes) },
      editVisit: { ...entry, next: { page: 'GeneralAllergiesQuestionPage' }, about: 'visit' },
    },
  },
  ({ Parent }) =>
    class VisitTypePage extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          visitTypes: selectors.getVisitTypes(state),
          hasProviders: selectors.getVisitTypesWithAvailableProviders(state).length > 0,
        };
      }

      onSelectVisitType({ visitType }: VisitTypeSelection): Promise<void> {
        return this.chooseOnce(async () => {
          await this.runDataAction('updateVisitType', visitType.id);
          await this.navigateNext();
        });
      }

      updateVisitTypeAction(visitTypeID: ID): Promise<void> {
        return chooseVisitType({ app: this.getApp(), store: this.getStore() }, visitTypeID);
      }

      renderVisitTypes(): ReactNode {
        return (
          <View role="tree" aria-label={this.langTerm('select_a_visit')}>
            {this.getState('visitTypes').map((visitType, index) => (
              <VisitTypeRow key={visitType.id} visitType={visitType} index={index} onSelect={this.onSelectVisitType} />
            ))}
          </View>
        );
      }

      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main">
            {this.getState('hasProviders') ? this.renderVisitTypes() : <NoProviders />}
          </ContainerView>,
        );
      }
    },
);
