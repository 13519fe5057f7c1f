import { Platform } from 'react-native';
import type { PlatformName, ThemeBase } from '#/framework/theme/theme-base';
import { getScreenInfo } from './layout-constants';
import { type Branding, getThemeProps, type ThemeTable } from './theme-properties';

const LEGACY_KEYS = {
  primaryColor: 'MAIN_COLOR',
  logo: 'LOGO',
  logoWidth: 'LOGO_WIDTH',
  logoHeight: 'LOGO_HEIGHT',
  practiceHandle: 'PRACTICE_HANDLE',
  silhouetteLogo: 'SILHOUETTE_LOGO',
  application: 'APPLICATION',
};

function toConstants(branding: Branding): [name: string, value: unknown][] {
  if (branding.VERSION || branding.version) return Object.entries(branding).filter(([key]) => /^[A-Z]/.test(key));
  return Object.entries(LEGACY_KEYS).map(([key, name]) => [name, branding[key] || undefined]);
}

/** Turns a branding record and the window's size into the table that all style sheets are computed from. */
export class Theme implements ThemeBase<ThemeTable> {
  static readonly getScreenInfo = getScreenInfo;
  readonly getScreenInfo = getScreenInfo;

  private readonly platform: string;
  private branding: Branding = {};
  private table: ThemeTable;

  constructor(branding: Branding = {}, options: { platform?: string } = {}) {
    this.platform = options.platform ?? Platform.OS;
    this.table = this.buildTable(branding, {});
  }

  getThemeProperties(): ThemeTable {
    return this.table;
  }

  getPlatform(): string {
    return this.platform;
  }

  isCurrentPlatform(platform: PlatformName): boolean {
    if (platform === 'tablet') return this.table.IS_TABLET;
    if (platform === 'largeLetters') return this.table.HAS_LARGE_LETTERS;
    return platform === 'mobile' || platform === this.platform;
  }

  /** Replaces the table, and with it every resolved sheet. The record may be the current table with changes laid over it. */
  rebuildTheme(branding: Branding = {}): ThemeTable {
    this.table = this.buildTable(branding, this.table);
    return this.table;
  }

  /** Lets go of every sheet resolved for this theme. */
  invalidateCache(): void {
    this.table = { ...this.table };
  }

  private buildTable(branding: Branding, former: Branding): ThemeTable {
    // A computed value that comes back unchanged is no wish of the branding: kept, it would outlive its screen or colour.
    const wishes = toConstants(branding).map(([name, value]) => [
      name,
      value !== undefined && value === former[name] ? this.branding[name] : value,
    ]);
    this.branding = Object.fromEntries(wishes.filter(([, value]) => value !== undefined && value !== null));
    return getThemeProps(this.branding);
  }
}
