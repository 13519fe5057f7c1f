export const PLATFORM_NAMES = ['mobile', 'android', 'ios', 'tablet', 'largeLetters'] as const;

/** The sub-records that a style entry may hold, from the weakest to the strongest. */
export type PlatformName = (typeof PLATFORM_NAMES)[number];

/** What a style sheet needs of a theme. A rebuild must make a new table: resolved sheets are kept by its identity. */
export interface ThemeBase<Table extends object = object> {
  getThemeProperties(): Table;
  isCurrentPlatform(platform: PlatformName): boolean;
}
