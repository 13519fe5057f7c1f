import type { ReactNode } from 'react';
import type { ResolveArgs } from '#/component/store-binding';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import { capitalize } from '#/core/utils/text';
import { allowsFamilyAccounts, isEnrollingForScheduledVisit } from '#/features/enrollment/scheduled-visit-rules';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import type { SlateHeaderProps } from '#/ui/toolkit/layout/slate/slate';

/** What the account held of these was the dependent's. */
const NO_IDENTITY = { first_name: '', last_name: '', full_name: '', full_name_with_prefix: '', dob: '' };

/** Asks whether the scheduled visit's patient is the account holder's dependent, and if so parts the two. */
export const DependentQuestionPage = pageFactory(
  'DependentQuestionPage',
  {
    navigation: {
      enrollment: {
        area: 'nli',
        pageType: 'question',
        hasSideMenu: false,
        next: { page: 'PersonalInfoPage', reset: true },
        shouldMount: (args) =>
          args.direction === 'back' || (allowsFamilyAccounts(args) && isEnrollingForScheduledVisit(args)),
      },
    },
  },
  ({ Parent }) =>
    class DependentQuestionPage extends Parent {
      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          currentUser: args.selectors.getCurrentUser(args.state),
          visit: args.selectors.getScheduledVisitRequiresPatientConfirmation(args.state),
        };
      }

      async transferVisitAction(visit: VisitRecord, user: UserRecord): Promise<void> {
        const { dependent } = await this.ombrixAPI('transferVisit', { visitID: visit.id });
        if (!dependent) throw new Error(this.langTerm('unknown_error'));
        const isCurrent = this.getStore(({ state, selectors }) => selectors.getCurrentVisitID(state) === visit.id);
        await this.getStore().multiDispatchUpdate({
          data: {
            session: isCurrent ? { visit: { patientID: dependent.id } } : {},
            visits: [{ ...visit, patient_id: dependent.id }],
            users: [{ id: user.id, ...NO_IDENTITY, dependents: [dependent] }, dependent],
          },
        });
      }

      override async onYes(): Promise<void> {
        const { visit, currentUser } = this.getState();
        if (visit && currentUser) await this.runTransitionAction('transferVisit', visit, currentUser);
        await this.navigateNext();
      }

      override onNo(): Promise<unknown> {
        return this.navigateNext();
      }

      override getPageHeaderProps(): SlateHeaderProps {
        const firstName = capitalize(this.getState('currentUser')?.first_name);
        return super.getPageHeaderProps({
          pageIcon: 'family',
          pageTitle: this.langTerm('before_we_get_started'),
          pageDescription: this.langTerm('we_need_to_know_if_firstname_is_a_dependent', { firstName }),
        });
      }

      override renderQuestion(): ReactNode {
        if (!this.isWaiting('transition')) return super.renderQuestion();
        return <LoadingSpinner size="large" message={this.langTerm('creating_your_dependents_account')} />;
      }
    },
);
