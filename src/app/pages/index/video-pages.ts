// The pages of src/app/pages/video, one import each.
export {};
