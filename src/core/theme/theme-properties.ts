import { settings } from '#/core/config/settings';
import { DEFAULT_THUMB } from '#/core/first-pictures';
import { clamp } from '#/framework/clamp';
import { Color } from '#/framework/theme/color';
import {
  blendColors,
  contrastColor,
  FADENCY,
  fadedColor,
  inverseContrastColor,
  opaqueColor,
  TRANSPARENCY,
  textColor,
  transparentColor,
} from '#/framework/theme/color-operations';
import { getFontConstants } from './font-constants';
import { getLayoutConstants, sizeOr } from './layout-constants';
import {
  buildPalette,
  DEFAULT_PRIMARY_COLOR,
  getColorNameFromStrings,
  getPaletteConstants,
  getPurposeColors,
} from './palette';

/** A branding record, versioned (upper-case keys) or legacy (`primaryColor`, `logo`, …). */
export type Branding = Readonly<Record<string, unknown>>;

/** Constants that only a branding record supplies. */
interface BrandingConstants {
  LOGO?: string;
  SILHOUETTE_LOGO?: string;
  PRACTICE_HANDLE?: string;
}

const COLOR_OPERATIONS = {
  clamp,
  blendColors,
  transparentColor,
  fadedColor,
  opaqueColor,
  textColor,
  contrastColor,
  inverseContrastColor,
  getColorNameFromStrings,
};

/** A branding value in the form of the constant that it replaces, or the constant where it can't stand in. */
function fitTo(constant: unknown, name: string, value: unknown): unknown {
  if (typeof constant === 'number') return Number.isFinite(Number(value)) && value !== '' ? Number(value) : constant;
  if (name.endsWith('_COLOR')) return Color.parse(value)?.toString() ?? constant;
  return value;
}

function overlay<Constants extends Branding>(constants: Constants, branding: Branding): Constants & BrandingConstants {
  const given = Object.entries(branding).map(([name, value]) => [name, fitTo(constants[name], name, value)]);
  return { ...constants, ...Object.fromEntries(given) };
}

/** Computes the theme's table for the window as it is now; a branding constant wins over the computed one. */
export function getThemeProps(branding: Branding) {
  const palette = buildPalette(branding);
  const layout = getLayoutConstants(branding);
  const fonts = getFontConstants(sizeOr(branding.FONT_SCALAR, 1), layout.IS_TABLET);
  const constants = overlay({ ...layout, ...fonts, ...getPurposeColors(palette), DEFAULT_THUMB }, branding);
  const application = typeof branding.APPLICATION === 'object' ? branding.APPLICATION : undefined;

  // What follows has weighed the branding already, or is not the branding's to change.
  return {
    ...constants,
    ...getPaletteConstants(palette),
    ...COLOR_OPERATIONS,
    APP_WIDTH: layout.APP_WIDTH,
    APP_HEIGHT: layout.APP_HEIGHT,
    FONT_SCALAR: fonts.FONT_SCALAR,
    PALETTE: palette,
    DEFAULT_PRIMARY_COLOR,
    TRANSPARENCY,
    FADENCY,
    APPLICATION: { name: settings.productName, version: '1.7.0', packageID: settings.packageID, ...application },
    DEFAULT_FONT_SIZE: constants.FONT_SIZE_SMALL,
    REM: constants.FONT_SIZE_SMALL,
    DEFAULT_BUTTON_ICON_SIZE: constants.FONT_SIZE_MEDIUM,
    NO_SELECT: {},
  };
}

/** Every constant and colour operation that a style sheet or a component can read. */
export type ThemeTable = Readonly<ReturnType<typeof getThemeProps>>;
