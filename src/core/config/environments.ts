/**
 * Builds, once as the module loads, a record of hosts and keys for each of four environment names.
 * This list is the single source of those names: the union type is derived from it, the guard
 * checks against it, and the exported map must have an entry for each, so a name added here
 * doesn't compile until the map has one too. Some settings are read per environment, while those
 * for video, cards, maps, geolocation and error reports come from the same variables whichever
 * environment is built.
 */
const ENVIRONMENT_NAMES = ['production', 'staging', 'alpha', 'release'] as const;
export type EnvironmentName = (typeof ENVIRONMENT_NAMES)[number];

/**
 * Compares with the list itself, so null, an empty name and inherited keys such as "toString" give
 * false, where an `in` test on the map would let "toString" through. After a true result the name
 * can index `ENVIRONMENTS` without a cast; `ConfigManager` relies on this before it looks up or
 * selects a name.
 */
export function isEnvironmentName(name: unknown): name is EnvironmentName {
  return ENVIRONMENT_NAMES.some((known) => known === name);
}

// The bundler fills in only settings that are spelt out in full, hence no loop over the names.
const OWN_SETTINGS = {
  production: {
    apiHost: process.env.EXPO_PUBLIC_PRODUCTION_API_HOST,
    analyticsURL: process.env.EXPO_PUBLIC_PRODUCTION_ANALYTICS_URL,
    vaultURL: process.env.EXPO_PUBLIC_PRODUCTION_VAULT_URL,
    pushKey: process.env.EXPO_PUBLIC_PRODUCTION_PUSH_KEY,
    pushCluster: process.env.EXPO_PUBLIC_PRODUCTION_PUSH_CLUSTER,
    googleAnalyticsID: process.env.EXPO_PUBLIC_PRODUCTION_GOOGLE_ANALYTICS_ID,
    androidUpdateKey: process.env.EXPO_PUBLIC_PRODUCTION_ANDROID_UPDATE_KEY,
    iosUpdateKey: process.env.EXPO_PUBLIC_PRODUCTION_IOS_UPDATE_KEY,
  },
  staging: {
    apiHost: process.env.EXPO_PUBLIC_STAGING_API_HOST,
    analyticsURL: process.env.EXPO_PUBLIC_STAGING_ANALYTICS_URL,
    vaultURL: process.env.EXPO_PUBLIC_STAGING_VAULT_URL,
    pushKey: process.env.EXPO_PUBLIC_STAGING_PUSH_KEY,
    pushCluster: process.env.EXPO_PUBLIC_STAGING_PUSH_CLUSTER,
    googleAnalyticsID: process.env.EXPO_PUBLIC_STAGING_GOOGLE_ANALYTICS_ID,
    androidUpdateKey: process.env.EXPO_PUBLIC_STAGING_ANDROID_UPDATE_KEY,
    iosUpdateKey: process.env.EXPO_PUBLIC_STAGING_IOS_UPDATE_KEY,
  },
  alpha: {
    apiHost: process.env.EXPO_PUBLIC_ALPHA_API_HOST,
    analyticsURL: process.env.EXPO_PUBLIC_ALPHA_ANALYTICS_URL,
    vaultURL: process.env.EXPO_PUBLIC_ALPHA_VAULT_URL,
    pushKey: process.env.EXPO_PUBLIC_ALPHA_PUSH_KEY,
    pushCluster: process.env.EXPO_PUBLIC_ALPHA_PUSH_CLUSTER,
    googleAnalyticsID: process.env.EXPO_PUBLIC_ALPHA_GOOGLE_ANALYTICS_ID,
    androidUpdateKey: process.env.EXPO_PUBLIC_ALPHA_ANDROID_UPDATE_KEY,
    iosUpdateKey: process.env.EXPO_PUBLIC_ALPHA_IOS_UPDATE_KEY,
  },
  release: {
    apiHost: process.env.EXPO_PUBLIC_RELEASE_API_HOST,
    analyticsURL: process.env.EXPO_PUBLIC_RELEASE_ANALYTICS_URL,
    vaultURL: process.env.EXPO_PUBLIC_RELEASE_VAULT_URL,
    pushKey: process.env.EXPO_PUBLIC_RELEASE_PUSH_KEY,
    pushCluster: process.env.EXPO_PUBLIC_RELEASE_PUSH_CLUSTER,
    googleAnalyticsID: process.env.EXPO_PUBLIC_RELEASE_GOOGLE_ANALYTICS_ID,
    androidUpdateKey: process.env.EXPO_PUBLIC_RELEASE_ANDROID_UPDATE_KEY,
    iosUpdateKey: process.env.EXPO_PUBLIC_RELEASE_IOS_UPDATE_KEY,
  },
};

/** An environment's hosts and keys. What no setting names points at the local practice platform. */
function buildEnvironment(name: EnvironmentName) {
  // A setting here is text or undefined. The fallbacks below use `||`, not `??`, so that a
  // variable left empty counts as unset too.
  const own = OWN_SETTINGS[name];
  // With no staging variables set, "staging" gets `practice.test` as its endpoint and "staging" as
  // both deployment keys. The push cluster has no fallback: empty text becomes undefined. The
  // error project's ID arrives as text, hence the conversion to a number.
  return {
    ombrix: { apiEndpoint: own.apiHost || 'practice.test' },
    updates: {
      android: { deploymentKey: own.androidUpdateKey || name },
      ios: { deploymentKey: own.iosUpdateKey || name },
    },
    services: {
      ombrix: { analytics: { apiEndpoint: own.analyticsURL || 'https://practice.test/bulk/events' } },
      OpenTok: {
        apiKey: process.env.EXPO_PUBLIC_VIDEO_KEY || '10000001',
        apiKeyLegacy: process.env.EXPO_PUBLIC_VIDEO_LEGACY_KEY || '10000002',
      },
      zemlox: { host: own.vaultURL || 'https://practice.test/vault', apiVersion: 1 },
      stripe: {
        host: process.env.EXPO_PUBLIC_CARDS_URL || 'https://practice.test/cards/v1',
        apiKey: process.env.EXPO_PUBLIC_CARDS_LIVE_KEY || 'local_live_key',
        altApiKey: process.env.EXPO_PUBLIC_CARDS_TEST_KEY || 'local_test_key',
      },
      pusher: { key: own.pushKey || 'local', cluster: own.pushCluster || undefined },
      googleMaps: {
        host: process.env.EXPO_PUBLIC_MAPS_URL || 'https://practice.test/maps/api',
        apiKey: [process.env.EXPO_PUBLIC_MAPS_KEY || 'local_maps_key'],
      },
      geolocation: { host: process.env.EXPO_PUBLIC_GEOLOCATION_URL || 'https://practice.test/geolocation' },
      googleAnalytics: {
        host: process.env.EXPO_PUBLIC_GOOGLE_ANALYTICS_URL || 'https://practice.test',
        trackingID: own.googleAnalyticsID || 'UA-00000000-0',
      },
      airbrake: {
        host: process.env.EXPO_PUBLIC_ERRORS_URL || 'https://practice.test/errors',
        projectID: Number(process.env.EXPO_PUBLIC_ERRORS_PROJECT || 100001),
        apiKey: process.env.EXPO_PUBLIC_ERRORS_KEY || 'local_errors_key',
      },
    },
  };
}

/**
 * Inferred from the builder, so a field added there reaches `Config` without a second declaration.
 */
export type Environment = ReturnType<typeof buildEnvironment>;

/**
 * `ConfigManager` spreads a record only one level deep, so nested objects such as `services` are
 * shared with the configurations it hands out: changing one in place would change it here as well.
 */
export const ENVIRONMENTS: Record<EnvironmentName, Environment> = {
  production: buildEnvironment('production'),
  staging: buildEnvironment('staging'),
  alpha: buildEnvironment('alpha'),
  release: buildEnvironment('release'),
};
