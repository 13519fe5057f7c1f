import fc from 'fast-check';
import { Dimensions, Platform } from 'react-native';
import { Color } from '#/framework/theme/color';
import { ombrixStyleFactory } from './style-factory';
import { Theme } from './theme';
import type { Branding } from './theme-properties';

const setWindow = (width: number, height: number) =>
  Dimensions.set({ window: { width, height, scale: 2, fontScale: 1 } });
const tableOf = (constants: Branding = {}) => new Theme({ VERSION: 2, ...constants }).getThemeProperties();
const contrast = (text: string, ground: string) => Color.from(text).contrastWith(Color.from(ground));

beforeEach(() => setWindow(390, 844));
afterEach(() => jest.restoreAllMocks());

describe('the table', () => {
  it.each([
    ['android', 600, 960, {}, { IS_TABLET: true, DEFAULT_ROW_HEIGHT: 120, FONT_SIZE_EPIC: 260 }],
    ['android', 599, 960, {}, { IS_TABLET: false, DEFAULT_TOP_PADDING: 0, DEFAULT_HEADER_BAR_HEIGHT: 64 }],
    ['ios', 375, 812, {}, { IPHONE_X: true, DEFAULT_SCREEN_CORNER_RADIUS: 39, DEFAULT_HEADER_BAR_HEIGHT: 94 }],
    ['ios', 375, 812, { DEFAULT_HEADER_BAR_HEIGHT: 70 }, { DEFAULT_HEADER_BAR_HEIGHT: 70, DEFAULT_PAGE_HEIGHT: 712 }],
    ['android', 390, 844, { APP_WIDTH: 0, APP_HEIGHT: 'tall' }, { APP_WIDTH: 390, APP_HEIGHT: 844 }],
    ['android', 390, 844, { FONT_SIZE_SMALL: 15, REM: 99 }, { DEFAULT_FONT_SIZE: 15, REM: 15 }],
    ['android', 390, 844, { FONT_SCALAR: 1.5, LOGO_WIDTH: '200' }, { FONT_SIZE_SMALL: 24, LOGO_WIDTH: 200 }],
    [
      'android',
      390,
      844,
      { RED_COLOR: 'reddish', DEFAULT_PADDING: 'x' },
      { RED_COLOR: '#ED313F', DEFAULT_PADDING: 24 },
    ],
  ] as const)('on %s at %d by %d with %j', (system, width, height, branding, expected) => {
    jest.replaceProperty(Platform, 'OS', system);
    setWindow(width, height);
    expect(tableOf(branding)).toMatchObject(expected);
  });

  it('reads legacy keys from a record without a version, and constants from one with it', () => {
    const record = { primaryColor: '#336699', logo: 'old.png', LOGO: 'new.png', DEFAULT_PADDING: 10 };
    const legacy = new Theme(record).getThemeProperties();
    expect(legacy).toMatchObject({ MAIN_COLOR: '#336699', LOGO: 'old.png', DEFAULT_PADDING: 24 });
    expect(tableOf(record)).toMatchObject({ MAIN_COLOR: tableOf().MAIN_COLOR, LOGO: 'new.png', DEFAULT_PADDING: 10 });
    expect(tableOf(record)).not.toHaveProperty('logo');
  });
});

describe('a rebuild from the current table', () => {
  it('follows the window and the new colours, keeps the branding, and resolves sheets again', () => {
    const styles = ombrixStyleFactory((table) => ({ box: { width: table.SCREEN_WIDTH, tablet: { top: 1 } } }));
    const theme = new Theme({ VERSION: 2, LOGO: 'logo.png', DEFAULT_PADDING: 10 });
    expect(styles.resolve(theme).style('box')).toEqual({ width: 390 });

    setWindow(800, 1200);
    const table = theme.rebuildTheme({ ...theme.getThemeProperties(), ALT1_COLOR: '#ffeecc' });

    expect(table).toMatchObject({ LOGO: 'logo.png', DEFAULT_PADDING: 10, IS_TABLET: true });
    expect(contrast(table.ALT1_TEXT_COLOR, '#ffeecc')).toBeGreaterThanOrEqual(4.5);
    expect(styles.resolve(theme).style('box')).toEqual({ width: 800, top: 1 });
  });
});

it.each([
  [360, 1, 'row'],
  [360, 1.3, 'column'],
  [412, 1.3, 'column'],
  [277, 1, 'column'],
  [800, 1.5, 'row'],
])('on a screen %d wide with letters at %d times their size, a sheet lays out a %s', (width, fontScale, expected) => {
  Dimensions.set({ window: { width, height: 800, scale: 2, fontScale } });
  const styles = ombrixStyleFactory(() => ({
    box: { flexDirection: 'row', largeLetters: { flexDirection: 'column' } },
  }));
  expect(styles.resolve(new Theme()).style('box')).toEqual({ flexDirection: expected });
});

describe('contrast', () => {
  const anyColor = fc.integer({ min: 0, max: 0xffffff }).map((rgb) => `#${rgb.toString(16).padStart(6, '0')}`);
  const examples: [string][] = [['#fff'], ['#777777'], ['yellow'], ['transparent'], ['#ff000040'], ['no colour']];

  it("is 4.5 or more around any practice's own colour, on pages that stay white", () => {
    const property = fc.property(anyColor, (color) => {
      const { MAIN_COLOR, MAIN_TEXT_COLOR, GREY01_COLOR, ...theme } = tableOf({ MAIN_COLOR: color });
      const toggled = theme.blendColors('#fff', theme.transparentColor(MAIN_COLOR, 1 - theme.DEFAULT_HOVER_OPACITY));
      expect(theme.contrastColor(MAIN_COLOR)).toBe('#ffffff');
      expect(contrast(MAIN_COLOR, GREY01_COLOR)).toBeGreaterThanOrEqual(4.5);
      expect(contrast(MAIN_TEXT_COLOR, toggled)).toBeGreaterThanOrEqual(4.5);
    });
    fc.assert(property, { examples, seed: 1, numRuns: 300 });
  });

  it('is 4.5 or more for text of every level on any ground, and grows with the level', () => {
    const { textColor } = tableOf();
    const property = fc.property(anyColor, (ground) => {
      const ratios = [1, 3, 4, 6, undefined].map((level) => contrast(textColor(ground, level), ground));
      expect(Math.min(...ratios)).toBeGreaterThanOrEqual(4.5);
    });
    fc.assert(property, { seed: 1, numRuns: 300 });
    expect(contrast(textColor('#fff', 6), '#fff')).toBeGreaterThan(contrast(textColor('#fff', 4), '#fff'));
  });

  it('is 4.5 or more for the colours that are used as text on light pages', () => {
    const table = tableOf();
    const names = ['ALT1', 'ALT2', 'ERROR', 'ISSUE', 'SUCCESS', 'IMPORTANT', 'GREY04'] as const;
    expect(names.filter((name) => contrast(table.PALETTE[name].color, table.GREY01_COLOR) < 4.5)).toEqual([]);
  });
});
