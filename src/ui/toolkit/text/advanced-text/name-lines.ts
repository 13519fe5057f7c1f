/** How many lines a patient's name may take. Cut to one, it loses the surname that tells two patients apart. */
export const PATIENT_NAME_LINES = 5;
