import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs, StoreUpdate } from '#/component/store-binding';
import { isDependentUser } from '#/core/domain/roles';
import { isVisitCanceled, isVisitPendingSubmission, isVisitUnscheduled } from '#/core/domain/visit-states';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import { SingleChoice } from '#/features/request/single-choice';
import { PatientHomeBasePage } from '#/ui/frame/base-pages/patient-home-base-page';
import { readInsurance } from '#/ui/people/patient-insurance';
import type { ProviderChoice } from '#/ui/people/provider-row/provider-row';
import { checkPatient } from '#/ui/visits/request-patient';
import { storeChangedRequest } from '#/ui/visits/store-changed-request';
import { createVisitForProvider, VISIT_REQUEST, type VisitWish } from './create-visit';

/** The lower layer of `SelectProviderPage`: what follows from the choice of a provider. */
export const ProviderChoosing = componentFactory(
  'ProviderChoosing',
  ({ Parent }) =>
    class ProviderChoosing extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          ...this.getState<{ chosenProviderID?: ID }>({ chosenProviderID: undefined }),
          currentUser: selectors.getCurrentUser(state),
          shouldForceFirstAvailable: selectors.shouldForceFirstAvailable(state),
          isRequesting: selectors.isBeingWritten(state, VISIT_REQUEST),
        };
      }

      override storeWillUpdateState(update: StoreUpdate<this>): void {
        super.storeWillUpdateState(update);
        const { componentState: now, _componentState: before, state, selectors } = update;
        if (!now.currentUser || this.hasBeenLeft()) return;

        const gone = before.scheduledVisits.find(({ id }) => !now.scheduledVisits.some((visit) => visit.id === id));
        const visit = gone && selectors.getVisit(state, gone.id);
        if (isVisitCanceled(visit) && !selectors.hasUserCanceledVisit(state, visit)) {
          this.showToast({ type: 'error', message: this.langTerm('your_provider_has_declined_your_visit') });
        }
        if (now.shouldForceFirstAvailable && !before.shouldForceFirstAvailable)
          this.runHandler(this.selectFirstAvailable);
      }

      /** A provider of another practice may see the patient's records only with consent. */
      needsPracticeTermsAgreements({ primary_practice_id }: UserRecord): boolean {
        const user = this.getState('currentUser');
        return !isDependentUser(user) && !user?.practice_ids?.some((id) => id === primary_practice_id);
      }

      override selectProvider({ provider, scheduled }: ProviderChoice): Promise<void> | undefined {
        const wish = { providerID: provider.id, scheduled, prefersFirstAvailable: false };
        if (!this.needsPracticeTermsAgreements(provider)) return this.continueToVisit(wish);

        const message = this.langTerm('in_requesting_a_visit_with', { providerName: provider.full_name_with_prefix });
        const agree = async () => {
          await this.runAction('createTermsAgreement', provider.primary_practice_id, message);
          await this.continueToVisit(wish);
        };
        this.showConfirmModal({
          title: this.langTerm('please_confirm'),
          message,
          onConfirm: () => this.runHandler(agree),
        });
        return undefined;
      }

      selectFirstAvailable(): Promise<void> {
        const provider = this.getStore(({ state, selectors }) => selectors.getFirstAvailableProvider(state));
        return this.continueToVisit({ providerID: provider?.id, scheduled: false, prefersFirstAvailable: true });
      }

      continueToVisit(wish: VisitWish): Promise<void> {
        return this.chooseOnce(async () => {
          this.setState({ chosenProviderID: wish.providerID });
          const visit = this.getStore(({ state, selectors }) => selectors.getCurrentVisit(state));
          if (visit && isVisitPendingSubmission(visit)) return this.continueWithVisit(visit, wish);
          const route = await this.runTransitionAction('selectProviderAndStartVisit', wish);
          if (route) await this.navigateTo(route);
        });
      }

      private async continueWithVisit(visit: VisitRecord, wish: VisitWish): Promise<void> {
        await this.runDataAction('updateProvider', visit, wish);
        // Only that flow goes on to the choice of a time.
        const needsTime = this.isCurrentFlow('requestVisit') && isVisitUnscheduled(visit);
        await this.navigateNext(needsTime ? { flow: 'scheduleVisit' } : undefined);
      }

      async createTermsAgreementAction(practiceID: ID | null | undefined, terms: string): Promise<void> {
        const user = this.getState('currentUser');
        const { name } = await this.ombrixAPI('createTermsAgreement', { practiceID, userID: user?.id, terms });
        if (!user || !name) return;
        const users = [{ id: user.id, terms_agreements: [...(user.terms_agreements ?? []), name] }];
        await this.getStore().multiDispatchUpdate({ data: { users } });
      }

      selectProviderAndStartVisitAction(wish: VisitWish) {
        return createVisitForProvider({ app: this.getApp(), store: this.getStore() }, wish);
      }

      async updateProviderAction(visit: VisitRecord, { providerID, prefersFirstAvailable }: VisitWish): Promise<void> {
        const store = this.getStore();
        const services = { app: this.getApp(), store };
        const [insurance] = await Promise.all([
          readInsurance(services, visit.patient_id),
          checkPatient(services, visit),
        ]);
        const answer = await this.ombrixAPI('updateVisitPreferredPhysician', {
          visitID: visit.id,
          providerID,
          firstAvailable: prefersFirstAvailable,
          insurance,
        });
        await storeChangedRequest(store, visit, answer, { providerID, prefersFirstAvailable });
      }
    },
  { parent: PatientHomeBasePage, mixins: [SingleChoice] },
);
