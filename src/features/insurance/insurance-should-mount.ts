import { loadInsuranceData } from '#/component/load-insurance';
import { isInsuranceInfoValid } from '#/core/domain/insurance';
import { isPatientUser } from '#/core/domain/roles';
import type { ID } from '#/core/records/id';
import type { InsuranceData } from '#/core/records/insurance';
import type { EntryArgs, RouteTest } from '#/navigation/route-entry';
import type { Selectors, StoreState } from '#/store/data-store';
import { findPatientRecord } from '#/ui/people/patient-insurance';

/** Whether a policy has all that a practice, the current one unless given, wants of one. */
export function isPolicyComplete(
  state: StoreState,
  selectors: Selectors,
  insuranceData: InsuranceData | undefined,
  practiceID?: ID,
): boolean {
  const modes = selectors.practiceAcceptsInsurance(state, practiceID) || [];
  return isInsuranceInfoValid({
    requiresValidatedInsurance: modes.includes('required'),
    practiceAcceptsInsurance: modes.length > 0,
    practiceAcceptsManualInsurance: modes.includes('manual'),
    insuranceData,
  });
}

async function hasCompletePolicy(args: EntryArgs): Promise<boolean> {
  const { app, store, selectors } = args;
  const user = selectors.getCurrentUser(args.state);
  const loader = { getApp: () => app, getStore: store.storeOperation.bind(store) };
  const patient = { healthRecord: findPatientRecord(args, user?.id), user };
  // When it can't be read, the page shows that and offers another try.
  const policy = await loadInsuranceData(loader, patient, { awaitingState: false }).catch(() => undefined);
  return policy !== undefined && isPolicyComplete(store.getState(), selectors, policy);
}

/**
 * When enrollment shows its two insurance pages: a patient is asked for a policy that the practice accepts and lacks.
 * Where one is required, the question whether to add it is left out. `skipLoad` tells of their steps alone.
 */
export function insuranceShouldMountFactory(onInsurancePage: boolean, skipLoad = false): RouteTest {
  return async (args) => {
    const { direction, force, state, selectors } = args;
    const modes = selectors.practiceAcceptsInsurance(state);
    if (!modes || !isPatientUser(selectors.getCurrentUser(state))) return false;
    if (modes.includes('required') && !onInsurancePage) return false;
    return direction === 'back' || force || skipLoad || !(await hasCompletePolicy(args));
  };
}
