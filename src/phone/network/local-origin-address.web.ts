/** The local practice platform serves the page itself. A build for shipping has none. */
export const localOrigin: string | undefined = process.env.EXPO_PUBLIC_SHIPPING ? undefined : location.origin;
