// The pages of src/app/pages/enrollment, one import each.
export {};
