const deploymentConfig = process.env.EXPO_PUBLIC_BUILD_ENVIRONMENT || 'production';
const version = process.env.EXPO_PUBLIC_BUILD_VERSION || '1.10.1.0';

export const BUILD_RECORD = {
  deploymentPlatform: process.env.EXPO_PUBLIC_BUILD_PLATFORM || 'Android',
  deploymentTarget: process.env.EXPO_PUBLIC_BUILD_TARGET || 'Production',
  deploymentConfig,
  deploymentTargetVersion: version,
  version,
  /** The package's own number. An app store takes each number once, and only a higher one than before. */
  buildNumber: Number(process.env.EXPO_PUBLIC_BUILD_NUMBER || 1),
  buildTime: process.env.EXPO_PUBLIC_BUILD_TIME || new Date(0).toISOString(),
  builtBy: process.env.EXPO_PUBLIC_BUILD_AUTHOR || 'local',
  tag: `${deploymentConfig}-${version}`,
  hash: process.env.EXPO_PUBLIC_BUILD_HASH || '0'.repeat(32),
};

export type BuildRecord = typeof BUILD_RECORD;
