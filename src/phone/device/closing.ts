export interface Closing {
  /** Has the browser ask before it closes or leaves the page, for as long as the function says that work would be lost. */
  guard(hasUnsavedWork: () => boolean): () => void;
}

/** A phone closes an app only after sending it to the background, where unsaved work is saved. */
export const closing: Closing = {
  guard: () => () => {},
};
