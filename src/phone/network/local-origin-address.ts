/** The origin of the local practice platform. A build for shipping has none. */
export const localOrigin: string | undefined = process.env.EXPO_PUBLIC_SHIPPING
  ? undefined
  : process.env.EXPO_PUBLIC_LOCAL_ORIGIN || 'http://localhost:8080';
