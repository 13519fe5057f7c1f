import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { ResolveArgs } from '#/component/store-binding';
import { getStateName } from '#/core/domain/us-states';
import { Latest } from '#/core/latest';
import type { ID } from '#/core/records/id';
import type { PracticeRecord } from '#/core/records/practice';
import { type PracticeChoice, PracticeRow } from '#/features/enrollment/practice-row/practice-row';
import { SpecialtyRow } from '#/features/enrollment/specialty-row/specialty-row';
import { type PracticeTagGroup, servesState } from '#/store/selectors/practice-tags';
import { TextField } from '#/ui/fields/text/text-field';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { Link } from '#/ui/toolkit/buttons/link/link';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';
import { DataSource } from '#/ui/toolkit/lists/data-source/data-source';
import type { DataSourceListArgs, DataSourceRowArgs } from '#/ui/toolkit/lists/data-source/data-source-types';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { whileAddingProviders, whileEnrolling } from './practice-choice-entries';
import { selectPracticePageStyles } from './select-practice-page-styles';

const SEARCH_DELAY = 1000;
const SHORTEST_SEARCH = 4;

type Item = PracticeTagGroup | PracticeRecord;

interface SearchState {
  searchTerm: string;
  /** The practices of the latest answer. Without them the list shows the specialties. */
  foundIDs?: readonly ID[];
  /** The label of the specialty that is open. */
  openSpecialty?: string;
  loadFailure?: string;
  searchFailure?: string;
}

const isSpecialty = (item: Partial<Item>): item is PracticeTagGroup => 'practices' in item;

function listFound(practices: PracticeRecord[], ids: readonly ID[], stateCode: string | undefined): PracticeRecord[] {
  return practices.filter((practice) => ids.includes(practice.id) && servesState(practice, stateCode));
}

/** A patient finds a practice to join. The choice stays on the phone until the next page has the consent. */
export const SelectPracticePage = pageFactory(
  'SelectPracticePage',
  {
    styles: selectPracticePageStyles,
    mixins: [DataSource<Item>],
    navigation: {
      enrollment: { ...whileEnrolling, title: { term: 'find_a_provider' } },
      practiceOrgs: { ...whileAddingProviders, title: { term: 'find_a_provider' }, firstInFlow: true },
    },
  },
  ({ Parent }) =>
    class SelectPracticePage extends Parent {
      private readonly searches = new Latest();

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const selectedState = selectors.getCurrentSessionOrCurrentUserAddressState(state);
        return {
          ...super.resolveState(args),
          ...this.getState<SearchState>({ searchTerm: '' }),
          selectedState,
          specialties: selectors.getPracticeTags(state, selectedState),
          practices: selectors.getPractices(state),
          currentUser: selectors.getCurrentUser(state),
        };
      }

      override componentMounting(): void {
        super.componentMounting();
        void this.loadPractices();
      }

      async getPracticesAction(): Promise<void> {
        const { currentUser, practices } = this.getState();
        const available = currentUser?.available_practice_ids ?? [];
        const practiceIDs = available.filter((id) => !practices.some((practice) => practice.id === id));
        if (practiceIDs.length === 0) return;
        const { data } = await this.ombrixAPI('getPracticesBulk', { practiceIDs });
        await this.getStore().multiDispatchUpdate({ data });
      }

      async searchPracticesAction(term: string): Promise<PracticeRecord[]> {
        return (await this.ombrixAPI('searchPractices', { term })).practices ?? [];
      }

      async setSessionSelectedPracticeAction(practiceID: ID): Promise<void> {
        const { dispatch, actions } = this.getStore();
        await dispatch(actions.updateSessionSelectedPracticeID(practiceID));
      }

      private async loadPractices(): Promise<void> {
        this.setState({ loadFailure: undefined });
        await this.waitOn('data', this.getPracticesAction).catch((error: unknown) =>
          this.setState({ loadFailure: this.getErrorMessage(error) }),
        );
      }

      async searchPractices(searchTerm: string): Promise<void> {
        const isLatest = this.searches.begin();
        this.setState({ searchTerm, searchFailure: undefined });
        if (searchTerm.length < SHORTEST_SEARCH) return this.setState({ foundIDs: undefined });

        const show = (outcome: Partial<SearchState>) => isLatest() && this.setState(outcome);
        try {
          const found = await this.waitOn('data', () => this.searchPracticesAction(searchTerm));
          show({ foundIDs: found.map(({ id }) => id) });
        } catch (error) {
          show({ searchFailure: this.getErrorMessage(error) });
        }
      }

      onSearchChange(text: string | null): void {
        this.delay(() => this.searchPractices((text ?? '').trim()), SEARCH_DELAY, 'pending');
      }

      override getDataSourceFailure(): string | undefined {
        return this.getState('loadFailure') ?? this.getState('searchFailure');
      }

      override async onDataSourceRetry(): Promise<void> {
        const { loadFailure, searchFailure, searchTerm } = this.getState();
        await Promise.all([loadFailure && this.loadPractices(), searchFailure && this.searchPractices(searchTerm)]);
      }

      async onSelectPractice({ practice }: PracticeChoice): Promise<void> {
        await this.runNamedAction('setSessionSelectedPractice', practice.id);
        await this.navigateTo({ page: 'PracticeConfirmPage' });
      }

      onContinue(): Promise<unknown> {
        return this.navigateNext();
      }

      async onChangeAddress(): Promise<void> {
        const { dispatch, actions } = this.getStore();
        await dispatch(actions.updateSessionSelectedState(this.getState('selectedState')));
        await this.navigateTo({ page: 'PatientAddressPage' });
      }

      override getDataSourceItems(): readonly Item[] {
        const { foundIDs, practices, selectedState, specialties } = this.getState();
        return foundIDs
          ? this.memoizeWithCacheID('found', listFound, [practices, foundIDs, selectedState])
          : specialties;
      }

      override getDataSourceItemID(item: Partial<Item>): ID | null | undefined {
        return isSpecialty(item) ? item.label : super.getDataSourceItemID(item);
      }

      override _renderDataSourceList(args: DataSourceListArgs<Item>): ReactNode {
        const isTree = !this.getState('foundIDs');
        return (
          <View role={isTree ? 'tree' : undefined} style={this.style('results')}>
            {this.renderDataSourceList({ ...args, listProps: { simpleView: true } })}
          </View>
        );
      }

      override renderDataSourceRow({ item, key }: DataSourceRowArgs<Item>): ReactNode {
        const { currentUser, openSpecialty } = this.getState();
        if (!isSpecialty(item)) {
          const isMember = currentUser?.practice_ids?.includes(item.id);
          return <PracticeRow key={key} practice={item} disabled={isMember} onSelectPractice={this.onSelectPractice} />;
        }
        return (
          <SpecialtyRow
            key={key}
            specialty={item}
            expanded={item.label === openSpecialty}
            onSelectPractice={this.onSelectPractice}
            onExpandChange={({ expanded }) => {
              this.setState({ openSpecialty: expanded ? undefined : item.label });
              return false;
            }}
          />
        );
      }

      override renderDataSourceEmptyList(): ReactNode {
        const term = this.getState('foundIDs')
          ? 'no_providers_match_this_search_term'
          : 'no_providers_are_available_in_your_area';
        return (
          <View style={this.style('notice')}>
            <AdvancedText style={this.style('noticeText')}>{this.langTerm(term)}</AdvancedText>
          </View>
        );
      }

      /** Enrollment has just settled the state, so there it is no link. */
      private renderStateLine(): ReactNode {
        const name = getStateName(this.getState('selectedState'));
        if (!name) return null;
        const canChange = this.getNavigationService().canShowPage({
          flow: this.props.routeInfo?.flow,
          page: 'PatientAddressPage',
        });
        return (
          <AdvancedText style={this.style('stateLine')}>
            {`${this.langTerm('options_in')} `}
            {canChange ? <Link raw caption={name} eventID="changeAddress" onPress={this.onChangeAddress} /> : name}
          </AdvancedText>
        );
      }

      private renderResults(): ReactNode {
        if (this.isWaiting('data')) return <LoadingSpinner size="large" containerStyle={this.style('notice')} />;
        return <View style={this.style('results')}>{this.renderDataSource()}</View>;
      }

      override render(): ReactNode {
        const isEnrolling = this.isCurrentFlow('enrollment');
        const header = this.getPageHeaderProps({
          pageTitle: isEnrolling ? this.langTerm('select_practice_page_title') : undefined,
          pageDescription: this.langTerm('select_practice_page_description'),
        });
        const isLeaving = this.isWaiting('transition');
        return super.render(
          <ContainerView layoutContext="main">
            <PageHeader {...header} />
            {this.renderStateLine()}
            <TextField caption={this.langTerm('search')} autoCorrect={false} onChange={this.onSearchChange} />
            {this.renderResults()}
            <NavigationButtons vertical>
              <Button
                caption={this.langTerm('continue')}
                eventID="continue"
                testID="continue"
                disabled={isLeaving}
                waiting={isLeaving}
                onPress={this.onContinue}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
);
