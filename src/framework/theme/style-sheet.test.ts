import { createStyleSheet } from './style-sheet';
import type { StyleHelper } from './style-sheet-builder';
import type { PlatformName, ThemeBase } from './theme-base';

function themeOf(table: object, platforms: PlatformName[] = ['mobile', 'android']): ThemeBase {
  return { getThemeProperties: () => table, isCurrentPlatform: (name) => platforms.includes(name) };
}

const base = createStyleSheet((table) => ({
  GAP: table.PADDING / 2,
  SIZE: 1,
  box: { top: 1, left: 1, android: { top: 2, right: 2 }, ios: { top: 3 }, tablet: { top: 4 } },
  title: { color: 'red' },
}));

describe('a derived sheet', () => {
  const second = createStyleSheet(() => ({ SIZE: 2, box: { left: 2 } }));
  const onlyRead = createStyleSheet(() => ({ WIDTH: 50, hidden: { flex: 1 } }));
  const derived = createStyleSheet(
    (_table, first, _second, read) => ({ box: { right: first.GAP, width: read.WIDTH }, own: { flex: 2 } }),
    { mergeStyles: [base, second], resolveStyles: [onlyRead] },
  );

  it('merges over its parents property by property, and leaves them as they were', () => {
    const theme = themeOf({ PADDING: 24 });
    expect(derived.resolve(theme).getRawStyle()).toEqual({
      GAP: 12,
      SIZE: 2,
      box: { top: 2, left: 2, right: 12, width: 50 },
      title: { color: 'red' },
      own: { flex: 2 },
    });
    expect(base.resolve(theme).style('box')).toEqual({ top: 2, left: 1, right: 2 });
  });

  it("answers its own constant, else the theme's, else the fallback", () => {
    const sheet = derived.resolve(themeOf({ PADDING: 0, SIZE: 9 }));
    expect(['SIZE', 'GAP', 'PADDING', 'WIDTH'].map((name) => sheet.styleProp(name, 7))).toEqual([2, 0, 0, 7]);
  });
});

describe('a lookup', () => {
  const sheet = base.resolve(themeOf({ PADDING: 24 }, ['mobile', 'ios', 'tablet']));

  it('merges names, records and lists in order, skipping blanks, constants and unknown names', () => {
    expect(sheet.style({ top: 0, color: 'blue' }, ['box', false, [null, 'GAP', 'none']], { left: 5 })).toEqual({
      top: 4,
      left: 5,
      color: 'blue',
    });
  });

  it("gives the same record for the same names, untouched by other lookups' records", () => {
    const first = sheet.style('box', 'title');
    sheet.style('box', { width: 1 }, 'title');
    expect(sheet.style(['box', undefined], 'title')).toBe(first);
    expect(first).toEqual({ top: 4, left: 1, color: 'red' });
  });

  it('asks the helper every time, and keeps nothing of what it changed', () => {
    let width = 0;
    const helper: StyleHelper = ({ styleName }) => (styleName === 'box' ? { width: ++width } : undefined);
    expect(sheet.styleWithHelper(helper, 'box', 'title')).toEqual({ width: 1 });
    expect(sheet.styleWithHelper(helper, 'box', 'title')).toEqual({ width: 2 });
    expect(sheet.style('box')).toEqual({ top: 4, left: 1 });
  });
});
