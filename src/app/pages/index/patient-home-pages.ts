// The pages of src/app/pages/patient-home, one import each.
export {};
