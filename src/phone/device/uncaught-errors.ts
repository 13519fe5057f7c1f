export interface UncaughtErrors {
  /** Hands every uncaught error to the handler and to nothing else, until the returned function is called. */
  capture(handler: (error: unknown) => void): () => void;
}

export const uncaughtErrors: UncaughtErrors = {
  capture(handler) {
    const former = ErrorUtils.getGlobalHandler();
    ErrorUtils.setGlobalHandler((error) => handler(error));
    return () => ErrorUtils.setGlobalHandler(former);
  },
};
