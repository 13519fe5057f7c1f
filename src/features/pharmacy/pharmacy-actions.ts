import { mixinFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { isPatientUser, isProviderUser } from '#/core/domain/roles';
import { getDependentID, getGuarantorID } from '#/core/domain/users';
import type { ID } from '#/core/records/id';
import type { PharmacyRecord } from '#/core/records/pharmacy';
import type { UserRecord } from '#/core/records/user';
import type { Position } from '#/phone/location/location';
import { FamilyCards } from '#/ui/people/family-cards';
import { isSamePharmacy } from './pharmacies';

const MILES_AROUND_POSITION = 3;
const MILES_AROUND_ZIP = 10;

/** Finds pharmacies and saves the chosen one: a provider's for the visit, anybody else's as the patient's own. */
export const PharmacyActions = mixinFactory(
  'PharmacyActions',
  ({ Parent }) =>
    class PharmacyActions extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const currentUser = selectors.getCurrentUser(state);
        const isPatient = isPatientUser(currentUser);
        return {
          ...super.resolveState(args),
          currentUser,
          /** Whose pharmacy is chosen. Never that of a visit which the patient only looks back on. */
          patient: isPatient ? currentUser : selectors.getCurrentVisitPatient(state),
          patientPharmacy: isPatient
            ? selectors.getCurrentUserPharmacy(state)
            : selectors.getCurrentVisitPharmacy(state),
        };
      }

      async searchPharmaciesAction({ latitude, longitude }: Position): Promise<PharmacyRecord[]> {
        const coordinates = [latitude, longitude] as const;
        return (await this.ombrixAPI('searchPharmacies', { coordinates, miles: MILES_AROUND_POSITION })).pharmacies;
      }

      async searchPharmaciesZipAction(zip: string): Promise<PharmacyRecord[]> {
        return (await this.ombrixAPI('searchPharmaciesZip', { zip, miles: MILES_AROUND_ZIP })).pharmacies;
      }

      /** Puts the practice's recommendation into the store. It may have closed since the practice chose it. */
      async getDefaultPharmacyAction(pharmacyID: ID): Promise<void> {
        const { pharmacies } = await this.ombrixAPI('getPharmacyByID', { pharmacyID });
        await this.getStore().multiDispatchUpdate({ data: { pharmacies } });
      }

      /** Shows a failure and passes it on. */
      async saveSelectedPharmacy(pharmacy: PharmacyRecord): Promise<void> {
        const { currentUser, patient } = this.getState();
        if (isProviderUser(currentUser)) await this.runTransitionAction('saveSessionPharmacy', pharmacy);
        else await this.runTransitionAction('savePharmacy', patient, pharmacy);
      }

      async saveSessionPharmacyAction(pharmacy: PharmacyRecord): Promise<void> {
        await this.getStore(({ dispatch, actions }) => dispatch(actions.setSessionVisitPharmacy(pharmacy)));
      }

      /** With `skip` the patient names none, and the practice's recommendation is taken. */
      async savePharmacyAction(
        patient: UserRecord | undefined,
        pharmacy: PharmacyRecord | { skip: true },
      ): Promise<void> {
        const choice = { userID: getGuarantorID(patient), dependentID: getDependentID(patient), pharmacy };
        const stored = await this.changeCards<PharmacyRecord>({
          kind: 'pharmacy',
          userID: patient?.id,
          send: async (saved) => saved ?? this.ombrixAPI('setFavoritePharmacy', choice),
          pick: () => {
            const saved = this.getStore(({ state, selectors }) => selectors.getUserPharmacy(state, patient));
            return saved && ('skip' in pharmacy || isSamePharmacy(saved, pharmacy)) ? saved : undefined;
          },
        });
        if (!patient || stored.id === undefined) throw new Error(this.langTerm('error_generic_error_message'));
        const users = [{ id: patient.id, pharmacy_id: stored.id }];
        await this.getStore().multiDispatchUpdate({ data: { pharmacies: [stored], users } });
      }
    },
  FamilyCards,
);
