// The pages of src/app/pages/provider, one import each.
export {};
