require('tsx/cjs');
const { withLinksFollowedOnce } = require('./scripts/android-project/links.ts');
const { withoutTransfer } = require('./scripts/android-project/no-transfer.ts');
const { withOwnKey } = require('./scripts/android-project/signing.ts');
const { withVideoSDK } = require('./scripts/android-project/video-sdk.ts');
const { assertReadyToShip } = require('./scripts/lib/shipping.ts');
const { BUILD_RECORD } = require('./src/core/config/build-record.ts');
const { settings } = require('./src/core/config/settings.ts');

const isShipping = Boolean(process.env.EXPO_PUBLIC_SHIPPING);
if (isShipping) assertReadyToShip(process.env);

const name = settings.productName;
const mediaPrompts = {
  cameraPermission: `${name} uses the camera for video visits and pictures.`,
  microphonePermission: `${name} uses the microphone for video visits.`,
};
const android = (permissions) => permissions.map((permission) => `android.permission.${permission}`);

const signedUpdates = settings.updatesURL &&
  settings.updatesCertificate && {
    url: settings.updatesURL,
    checkAutomatically: 'NEVER',
    codeSigningCertificate: settings.updatesCertificate,
    codeSigningMetadata: { keyid: 'main', alg: 'rsa-v1_5-sha256' },
    // Only a header that the build declares can be set to the environment's key at run time.
    requestHeaders: { 'expo-channel-name': BUILD_RECORD.deploymentConfig },
  };

module.exports = {
  name,
  slug: 'ombrix',
  scheme: settings.urlScheme,
  version: BUILD_RECORD.version,
  runtimeVersion: BUILD_RECORD.deploymentTargetVersion,
  orientation: 'portrait',
  icon: './assets/app/icon.png',
  updates: signedUpdates || { enabled: false },
  android: {
    package: settings.packageID,
    versionCode: BUILD_RECORD.buildNumber,
    // A backup would carry what the device holds of a patient to wherever it is restored.
    allowBackup: false,
    adaptiveIcon: { foregroundImage: './assets/app/adaptive-icon.png', backgroundColor: '#007c83' },
    // The plugins below ask for camera, microphone and location, and the video SDK for headsets and the call state.
    blockedPermissions: android([
      'READ_EXTERNAL_STORAGE',
      'SYSTEM_ALERT_WINDOW',
      'VIBRATE',
      'REQUEST_IGNORE_BATTERY_OPTIMIZATIONS',
    ]),
  },
  ios: { bundleIdentifier: settings.packageID },
  web: { output: 'single', favicon: './assets/app/icon.png' },
  plugins: [
    ['expo-splash-screen', { image: './assets/app/splash.png', imageWidth: 160, backgroundColor: '#ffffff' }],
    ['expo-secure-store', { configureAndroidBackup: false, faceIDPermission: false }],
    ['expo-location', { locationWhenInUsePermission: `${name} checks that a provider may see you where you are.` }],
    ['expo-image-picker', { ...mediaPrompts, photosPermission: `${name} attaches the pictures you choose.` }],
    ['react-native-maps', { androidGoogleMapsApiKey: process.env.EXPO_PUBLIC_ANDROID_MAPS_KEY }],
    withLinksFollowedOnce,
    withoutTransfer,
    withVideoSDK,
    ['opentok-react-native', mediaPrompts],
    ...(isShipping ? [withOwnKey] : []),
  ],
};
