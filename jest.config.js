const preset = require('jest-expo/android/jest-preset');

const moduleNameMapper = { '^#/(.*)$': '<rootDir>/src/$1' };

/** Packages that are published as modules only, so that Babel has to read them too. */
const MODULE_PACKAGES = [
  '@noble',
  'htmlparser2',
  'entities',
  'domhandler',
  'domutils',
  'domelementtype',
  'dom-serializer',
  'opentok-react-native',
];
const transformIgnorePatterns = preset.transformIgnorePatterns.map((pattern) =>
  pattern.replace('(?!(', `(?!(${MODULE_PACKAGES.join('|')}|`),
);

module.exports = {
  // With an empty cache, the first test to draw a list also waits for Babel to compile React Native.
  testTimeout: 120_000,
  projects: [
    {
      displayName: 'app',
      preset: 'jest-expo/android',
      roots: ['<rootDir>/src'],
      testMatch: ['**/*.test.ts?(x)'],
      setupFilesAfterEnv: ['<rootDir>/src/testing/setup.ts'],
      moduleNameMapper,
      transformIgnorePatterns,
    },
    {
      displayName: 'node',
      testEnvironment: 'node',
      roots: ['<rootDir>/practice', '<rootDir>/scripts'],
      testMatch: ['**/*.test.ts'],
      moduleNameMapper,
      transformIgnorePatterns,
    },
  ],
};
