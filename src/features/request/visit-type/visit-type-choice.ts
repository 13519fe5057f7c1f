import { loadInsuranceData } from '#/component/load-insurance';
import { isVisitPendingSubmission } from '#/core/domain/visit-states';
import type { ID } from '#/core/records/id';
import type { VisitRecord } from '#/core/records/visit';
import type { WillMountAnswer, WillMountArgs } from '#/navigation/route-entry';
import { findPatientRecord, type RequestServices, readInsurance } from '#/ui/people/patient-insurance';
import { checkPatient } from '#/ui/visits/request-patient';
import { storeChangedRequest } from '#/ui/visits/store-changed-request';

async function changeVisitType(services: RequestServices, visit: VisitRecord, visitTypeID: ID): Promise<void> {
  const api = services.app.getAPI().ombrixAPI;
  const offer = { visit_type_id: visitTypeID, provider_id: visit.preferred_physician_id };
  // The offer tells whether the provider can stay, and at which price.
  const [insurance, offers] = await Promise.all([
    readInsurance(services, visit.patient_id),
    api.getVisitTypeMemberships({ visitTypeAndProviderComboIDs: [offer] }),
    checkPatient(services, visit),
  ]);
  const answer = await api.updateVisitVisitType({ visitID: visit.id, visitTypeID, insurance });
  void services.store.multiDispatchUpdate({ data: offers.data });
  void storeChangedRequest(services.store, visit, answer, { visitTypeID });
}

/** Makes it the request's visit type, and that of the visit if there is one already. */
export async function chooseVisitType(services: RequestServices, visitTypeID: ID): Promise<void> {
  const { store } = services;
  const getVisit = () => store.selectors.getCurrentVisit(store.getState());
  const visit = getVisit();
  if (visit && isVisitPendingSubmission(visit)) await changeVisitType(services, visit, visitTypeID);
  // Another visit that has been opened meanwhile keeps its own type.
  if (getVisit()?.id !== visit?.id) return;
  await store.dispatch(store.actions.updateSessionCurrentVisitTypeID(visitTypeID));
}

/** Loads what is offered to the current user. Where that leaves no choice, the page is passed over. */
export async function loadVisitTypes(args: WillMountArgs): Promise<WillMountAnswer> {
  const { app, store, state, selectors, direction } = args;
  const user = selectors.getCurrentUser(state);
  const insurance = await loadInsuranceData(
    { getApp: () => app, getStore: (operation) => store.storeOperation(operation) },
    { healthRecord: findPatientRecord(args, user?.id), user },
    { awaitingState: false },
  );
  const { data } = await app
    .getAPI()
    .ombrixAPI.getVisitTypes({ tradingPartnerID: insurance.trading_partner_id, userID: user?.id });
  if (args.isOvertaken() || selectors.getCurrentUser(store.getState())?.id !== user?.id) return false;

  // An earlier visit in the session would lend the new request its practice, its settings and its prices.
  const earlier = selectors.getCurrentVisit(store.getState());
  if (earlier && !isVisitPendingSubmission(earlier)) void store.dispatch(store.actions.resetSessionVisit());
  await store.multiDispatchUpdate({ data });

  const [only, second] = selectors.getVisitTypesWithAvailableProviders(store.getState());
  if (!only || second || direction === 'back') return true;
  await chooseVisitType(args, only.id);
  return { page: 'SelectProviderPage' };
}
