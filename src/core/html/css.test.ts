/*
 * Checks both directions between style records and CSS text: writing declarations and scoped
 * rules, and reading inline declarations back.
 */
import { generateStyleSheetFromStyles, parseCSS, styleToCSS } from './css';

afterEach(() => jest.restoreAllMocks());

it('writes sorted declarations, with units on lengths only', () => {
  // The nested lists are flattened first, and the null color yields no declaration.
  const style = [{ fontSize: 14, opacity: 0.5 }, [{ zIndex: 3, textDecorationLine: 'none', color: null }]];
  expect(styleToCSS(style, 'p')).toBe('p{font-size:14px;opacity:0.5;text-decoration:none;z-index:3;}');
  expect(styleToCSS({ lineHeight: 22 })).toBe('line-height:22px;');
});

it("keeps an author's line height and font weight without a unit", () => {
  expect(styleToCSS(parseCSS('line-height:1.5;font-weight:700'))).toBe('font-weight:700;line-height:1.5;');
});

it('scopes every selector of a rule, skips constants, and goes on past an empty style', () => {
  const warn = jest.spyOn(console, 'warn').mockImplementation();
  // The constant is dropped before any style is written, so the one warning comes from `i`. Its
  // empty rule is still joined, hence the leading space.
  const rules = generateStyleSheetFromStyles({ VERTICAL_MARGIN: 24, i: {}, 'a, b,': { top: 1 } }, '.x');
  expect(rules).toBe(' .x a,.x b{top:1px;}');
  expect(warn).toHaveBeenCalledTimes(1);
});

// A quoted '10' stays a text while a bare number becomes one, "-" reads as 0, and the later `top`
// wins.
it.each([
  ["font-size: 12; font-family: 'Open Sans'; width: 12px", { fontSize: 12, fontFamily: 'Open Sans', width: '12px' }],
  ["top:1;top:'10';left:-", { top: '10', left: 0 }],
  [`font-family:'A', 'B'`, { fontFamily: `'A', 'B'` }],
  ['background:url(https://a.test/b);;nonsense', { background: 'url(https://a.test/b)' }],
])('reads %s', (text, expected) => {
  expect(parseCSS(text)).toEqual(expected);
});
