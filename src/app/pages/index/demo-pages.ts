// The pages of src/app/pages/demo, one import each.
export {};
