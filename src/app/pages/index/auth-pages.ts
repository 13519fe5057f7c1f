// The pages of src/app/pages/auth, one import each.
export {};
