import type { ReactNode } from 'react';
import { View } from 'react-native';
import { ContainerView } from '#/app/components/container-view/container-view';
import { NoProviders } from '#/app/components/no-providers/no-providers';
import { VisitTypeRow, type VisitTypeSelection } from '#/app/components/visit-type-row/visit-type-row';
import { pageFactory } from '#/app/pages/page-factory';
import type { PageEntry } from '#/app/pages/page-types';
import { requireVisit } from '#/app/pages/require-visit';
import type { ResolveArgs } from '#/core/component/store-binding';
import { SingleChoice } from '#/mixins/single-choice';
import type { ID } from '#/store/records/id';
import { stayOnFailure } from '../entry-checks';
import { chooseVisitType, loadVisitTypes } from './visit-type-choice';

const entry = { pageType: 'patient-home', area: 'visitType', title: { term: 'visit_type' } } satisfies PageEntry;

export const VisitTypePage = pageFactory(
  'VisitTypePage',
  {
    mixins: [SingleChoice],
    navigation: {
      requestVisit: { ...entry, next: { page: 'SelectProviderPage' }, willMount: stayOnFailure(loadVisitTypes) },
      editVisit: { ...entry, next: { page: 'GeneralAllergiesQuestionPage' }, willMount: requireVisit },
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
