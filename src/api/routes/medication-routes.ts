/*
 * Searches the drug database, selects a drug at one strength and saves favourites. The routes fit
 * together as steps: a search gives names, a name gives its strengths, and the two together select
 * a single entry. They all use POST, including those that only read.
 */
import type { ID } from '#/core/records/id';
import { route } from '../route';
import type { Maybe, Texts } from './arguments';
import { type DrugIdentifiers, dispensingFields, drugIdentifiers, type PrescriptionDraft } from './prescription-draft';

/** An entry of the drug database. A favourite has the details of its prescription too. */
export interface Medication
  extends DrugIdentifiers,
    Partial<Texts<'strength' | 'frequency' | 'instructions' | 'pharmacy_notes' | 'dme_type'>> {
  /**
   * Of the fields listed here the name alone is certain; the others may be absent or null.
   */
  name: string;
  dispense_unit_id?: Maybe<ID>;
  /**
   * This and the three amounts below may be numbers or texts, so convert them before calculating.
   */
  dose?: Maybe<number | string>;
  days_supply?: Maybe<number | string>;
  dispense?: Maybe<number | string>;
  refills?: Maybe<number | string>;
  substitutions?: Maybe<boolean>;
  is_dme?: Maybe<boolean>;
}

/** The server's gateway to the drug database of the e-prescribing service. */
export const medicationRoutes = {
  doseSpotSearchMedications: route<Texts<'term'>, Medication[]>({
    required: ['term'],
    method: 'POST',
    url: '/dose_spot/medication_quick_search.json',
    data: ({ term }) => ({ term }),
  }),

  doseSpotGetMedicationStrength: route<Texts<'medication'>, string[]>({
    required: ['medication'],
    method: 'POST',
    url: '/dose_spot/medication_strength_search.json',
    data: ({ medication }) => ({ medication }),
  }),

  doseSpotSelectMedication: route<Texts<'medication' | 'strength'>, Medication>({
    required: ['medication', 'strength'],
    method: 'POST',
    url: '/dose_spot/medication_select.json',
    data: ({ medication, strength }) => ({ medication, strength }),
  }),

  doseSpotFavoritesQuickSearch: route<Partial<Texts<'term'>>, Medication[]>({
    method: 'POST',
    url: '/dose_spot/favorites_quick_search.json',
    // The term is optional, and its absence is sent as an empty string so that the field is still
    // present.
    data: ({ term }) => ({ term: term ?? '' }),
  }),

  doseSpotSaveMedicationToFavorites: route<{ prescription: PrescriptionDraft }>({
    required: ['prescription'],
    method: 'POST',
    url: '/dose_spot/save_to_favorites.json',
    // Renames the draft's fields to those of a drug entry: `duration` becomes `days_supply`, and
    // `medicationType` becomes `dme_type`. The spreads come first, so a field written out below
    // wins over one of the same name. An absent dose, frequency or duration is sent as an empty
    // string, while a dose of 0 stays 0 because `??` replaces only null and undefined.
    data: ({ prescription }) => ({
      ...dispensingFields(prescription),
      ...drugIdentifiers(prescription),
      name: prescription.medicationName,
      strength: prescription.strength,
      dose: prescription.dose ?? '',
      unit: '',
      frequency: prescription.frequency ?? '',
      days_supply: prescription.duration ?? '',
      schedule: '0',
      substitutions: prescription.substitutionAllowed,
      sig_ref_index: prescription.sigRefIndex,
      is_dme: prescription.is_dme,
      dme_type: prescription.medicationType,
    }),
  }),
};
