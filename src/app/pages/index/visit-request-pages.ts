// The pages of src/app/pages/visit-request, one import each.
export {};
