import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { ResolveArgs } from '#/component/store-binding';
import { isSameID } from '#/core/domain/ids';
import { isVisitPendingSubmission } from '#/core/domain/visit-states';
import type { UserRecord } from '#/core/records/user';
import { SingleChoice } from '#/features/request/single-choice';
import type { EntryArgs } from '#/navigation/route-entry';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { OwnAccount } from '#/ui/people/own-account';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { actForOneself } from '../account-holder';
import { AddRow } from '../add-row';
import { choosePatientStyles } from './choose-patient-styles';

const entry = {
  pageType: 'patient-home',
  area: 'selectPatient',
  title: { term: 'select_a_patient_title' },
  firstInFlow: true,
  openTo: 'enrolled',
} satisfies PageEntry;

async function begin(args: EntryArgs): Promise<boolean> {
  const { app, state, selectors } = args;
  // A guest has no account that a visit could be filed under.
  if (selectors.getCurrentUser(state)?.guest) {
    await app.logout();
    return false;
  }
  // Within a request its patient stays.
  if (!isVisitPendingSubmission(selectors.getCurrentVisit(state))) actForOneself(args);
  return true;
}

export const ChoosePatientPage = pageFactory(
  'ChoosePatientPage',
  {
    styles: choosePatientStyles,
    mixins: [SingleChoice, OwnAccount],
    navigation: {
      requestVisit: {
        ...entry,
        next: { page: 'VisitTypePage' },
        willMount: begin,
        shouldMount: ({ direction, state, selectors }) =>
          direction === 'back' || selectors.getPracticePreferenceValue(state, 'family_accounts', false),
      },
      editVisit: { ...entry, next: { page: 'GeneralAllergiesQuestionPage' }, about: 'visit' },
    },
  },
  ({ Parent }) =>
    class ChoosePatientPage extends Parent {
      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), subject: undefined };
      }

      override selectPatient({ patient }: { patient: UserRecord }): Promise<void> {
        return this.chooseOnce(async () => {
          const actionTarget = patient.id === this.getState('guarantor')?.id ? 'self' : 'dependent';
          this.triggerAnalyticsEvent({ action: 'selected', actionTarget, targetType: 'row' });
          if (this.isCurrentFlow('requestVisit') && (await this.turnToOwnRequest(patient))) return;
          await this.runTransitionAction('selectPatient', patient.id);
          await this.navigateNext();
        });
      }

      /** A request stays whose it is: another's waits to be resumed. True if the patient's own has been. */
      private async turnToOwnRequest({ id }: UserRecord): Promise<boolean> {
        const visit = this.getState('visit');
        // Whoever comes back from their own request to this page wants another visit type or provider for it.
        if (isVisitPendingSubmission(visit) && isSameID(visit?.patient_id, id)) return false;
        if (await this.getApp().requestVisit(id)) return true;
        this.getNavigationService().forgetVisitPages();
        await this.getStore(({ dispatch, actions }) => dispatch(actions.resetSessionVisit()));
        return false;
      }

      addDependent(): Promise<unknown> {
        return this.navigateTo({ flow: 'addDependent' });
      }

      renderSectionTitle(title: string): ReactNode {
        return (
          <View style={this.style('sectionTitleContainer')}>
            <AdvancedText role="heading" style={this.style('sectionTitle')}>
              {title}
            </AdvancedText>
          </View>
        );
      }

      override render(): ReactNode {
        const { guarantor, dependents } = this.getState();
        return super.render(
          <ContainerView layoutContext="main">
            {this.renderSectionTitle(this.langTerm('self'))}
            {guarantor && this.renderPatientRow(guarantor, 0)}
            {this.renderSectionTitle(this.langTerm('dependents'))}
            {dependents.map((dependent, index) => this.renderPatientRow(dependent, index + 1))}
            <AddRow eventID="addDependent" caption={this.langTerm('add_dependent')} onPress={this.addDependent} />
            {this.isWaiting('transition') && <LoadingSpinner size="large" containerStyle={this.style('waitingForm')} />}
          </ContainerView>,
        );
      }
    },
);
