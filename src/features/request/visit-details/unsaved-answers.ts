import { mixinFactory } from '#/component/component-factory';
import { isVisitPendingSubmission } from '#/core/domain/visit-states';
import type { StoreOperation } from '#/store/data-store';

/** Names the form of the session's request. Another patient or visit type makes it another form. */
function getFormID({ state, selectors }: StoreOperation): string | undefined {
  const visit = selectors.getCurrentVisit(state);
  return visit && isVisitPendingSubmission(visit)
    ? [visit.id, visit.patient_id, visit.visit_type_id].join()
    : undefined;
}

/** Keeps what is typed into the intake form while the patient looks at another page. */
export const UnsavedAnswers = mixinFactory(
  'UnsavedAnswers',
  ({ Parent }) =>
    class UnsavedAnswers extends Parent {
      private formID: string | undefined;

      override componentMounted(): void {
        super.componentMounted();
        this.formID = this.getStore(getFormID);
        const kept = this.getStore().getState().data.session.unsavedAnswers;
        if (kept && kept.formID === this.formID) this.setFormData(kept.values);
      }

      override componentUnmounting(): void {
        const { formID } = this;
        const { dispatch, actions } = this.getStore();
        // After a sign-out or a cancellation the request is gone, and nothing of it may stay.
        if (formID && formID === this.getStore(getFormID) && this.getReference('form'))
          void dispatch(actions.setSessionUnsavedAnswers({ formID, values: this.getFormData(false) }));
        super.componentUnmounting();
      }

      /** Once the answers are saved. */
      forgetUnsavedAnswers(): void {
        this.formID = undefined;
        void this.getStore(({ dispatch, actions }) => dispatch(actions.resetSessionUnsavedAnswers()));
      }
    },
);
