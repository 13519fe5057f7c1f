/** Every key under which the app keeps a text on the device. Installed apps hold them: never rename one. */
export const STORED_KEYS = {
  sessionToken: '_ombrixSessionToken',
  session: '_ombrixSession',
  environmentOverride: '_ombrixEnvironmentOverride',
  followedLink: '_ombrixFollowedLink',
  practiceOverride: '_ombrixPracticeOverride',
  testModeHidden: '_ombrixTestModeHidden',
  suppressedConfirmVisitModal: '_ombrixSuppressedConfirmVisitModal',
  suppressedAlertVisitModal: '_ombrixSuppressedAlertVisitModal',
  joinedCall: '_ombrixJoinedCall',
  pictureVisit: '_ombrixPictureVisit',
  showFunFacts: '_ombrixAppShowFunFacts',
  developerSession: '_developerSession',
  lastError: '@lastError',
} as const;
