import type { CSSStyle } from '#/core/html/css';
import { glyphMap, ICON_FONT_FAMILY } from '#/core/icons/glyph-maps';
import type { ThemeTable } from '#/core/theme/theme-properties';
import type { EntriesOf } from '#/framework/theme/style-sheet';
import type { buttonStyles } from '#/ui/toolkit/buttons/button/button-styles';
import type { genericModalStyles } from '#/ui/toolkit/dialogs/generic-modal/generic-modal-styles';
import type { pageHeaderStyles } from '#/ui/toolkit/layout/page-header/page-header-styles';

/** Styles by CSS selector. */
export type ContentRules = Readonly<Record<string, CSSStyle>>;
export type VerbiageTheme = 'default' | 'auth' | 'help' | 'text';

const ALL_TEXT = 'html,body,> *';
const LINKS = 'a:link,a:visited';

export const ICON_RULES: ContentRules = Object.fromEntries(
  Object.entries(glyphMap[ICON_FONT_FAMILY]).map(([name, character]) => [
    `.icon-${name}::before`,
    { fontFamily: ICON_FONT_FAMILY, textAlign: 'center', content: `"${character}"` },
  ]),
);

/** The look of plain elements, and the classes that authors of content may use. */
export function getBuiltInRules(
  theme: ThemeTable,
  header: EntriesOf<typeof pageHeaderStyles>,
  button: EntriesOf<typeof buttonStyles>,
  modal: EntriesOf<typeof genericModalStyles>,
): ContentRules {
  const regular = (fontSize: number) => ({ ...theme.FONT_REGULAR, fontSize });
  const { paddingVertical, paddingHorizontal, ...buttonBox } = button.internalContainer;
  const buttonText = [button.caption, button.defaultCaption];
  const buttonRule = [
    ...buttonText,
    buttonBox,
    button.defaultInternalContainer,
    { paddingTop: paddingVertical, paddingBottom: paddingVertical },
    { paddingLeft: paddingHorizontal, paddingRight: paddingHorizontal },
    { display: 'inline-flex', borderStyle: 'solid', boxSizing: 'border-box' },
  ];

  return {
    '*': { ...regular(theme.FONT_SIZE_XSMALL), fontWeight: null, userSelect: 'none !important' },
    '*:focus': { outline: 'none !important', boxShadow: 'none' },
    'a:focus-visible': { boxShadow: '0 0 0 2px currentColor' },
    p: [header.pageTitleText, theme.FONT_REGULAR],
    h1: regular(theme.FONT_SIZE_HUGE),
    h2: regular(theme.FONT_SIZE_LARGE),
    h3: regular(theme.FONT_SIZE_MEDIUM),
    h4: regular(theme.FONT_SIZE_XMEDIUM),
    h5: regular(theme.FONT_SIZE_SMALL),
    h6: regular(theme.FONT_SIZE_XSMALL),
    // The rule for all elements would make them smaller than the paragraph or heading around them.
    '* a,* b,* em,* i,* span,* strong,* u': { fontSize: 'inherit' },
    a: { textDecoration: 'none' },
    'div,form': { borderWidth: 0, borderStyle: 'solid', position: 'relative', boxSizing: 'border-box' },
    'span,a': {
      display: 'inline-flex',
      flex: '0 0 auto',
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'inherit',
      justifyContent: 'inherit',
      verticalAlign: 'baseline',
    },
    button: buttonRule,
    '.button': buttonRule,
    'button > *': buttonText,
    '.button-text': buttonText,
    '.row': { flexDirection: 'row' },
    '.column': { flexDirection: 'column' },
    '.flex': { flexGrow: 1, flexShrink: 1 },
    '.no-flex': { flexGrow: 0, flexShrink: 0 },
    '*.grow': { flexGrow: 1 },
    '*.shrink': { flexShrink: 1 },
    '.main-color': { color: theme.MAIN_COLOR },
    '.main-color-bg': { backgroundColor: theme.MAIN_COLOR },
    '.center': { textAlign: 'center', alignItems: 'center', justifyContent: 'center' },
    '.header-title': header.pageTitleText,
    '.header-desc': header.pageDescriptionText,
    '.modal-title': [
      modal.titleBarTitleText,
      { textAlign: 'center', paddingBottom: modal.titleBarTitle.paddingBottom },
    ],
    '.modal-desc': [modal.contentText, { textAlign: 'center' }],
    '.light-text': theme.FONT_LIGHT,
    '.normal-text': theme.FONT_REGULAR,
    '.bold-text': theme.FONT_SEMIBOLD,
    'strong,b': theme.FONT_SEMIBOLD,
    '.italic-text': theme.FONT_ITALIC,
    'em,i': theme.FONT_ITALIC,
  };
}

/** The colours of text and links in each of the view's themes. */
export function getThemeRules(theme: ThemeTable): Record<VerbiageTheme, ContentRules> {
  const { MAIN_COLOR, ALT2_COLOR, DEFAULT_PADDING, DEFAULT_BUTTON_HEIGHT } = theme;
  const contrast = theme.contrastColor(MAIN_COLOR);
  const text = { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_XSMALL, color: theme.textColor(contrast, 6) };
  const standard = { [ALL_TEXT]: text, [LINKS]: { textDecoration: 'none', color: MAIN_COLOR } };
  const flowingLink = {
    whiteSpace: 'pre-wrap !important',
    verticalAlign: 'baseline !important',
    display: 'inline !important',
  };

  return {
    default: standard,
    text: { ...standard, a: flowingLink },
    auth: { ...standard, [ALL_TEXT]: { ...text, color: ALT2_COLOR }, a: flowingLink },
    help: {
      [ALL_TEXT]: { ...text, textAlign: 'center' },
      '.md-accent.md-raised': {
        display: 'inline-block',
        color: contrast,
        backgroundColor: MAIN_COLOR,
        height: DEFAULT_BUTTON_HEIGHT,
        lineHeight: DEFAULT_BUTTON_HEIGHT,
        borderRadius: theme.DEFAULT_BORDER_RADIUS,
        paddingLeft: DEFAULT_PADDING,
        paddingRight: DEFAULT_PADDING,
        marginBottom: DEFAULT_PADDING,
      },
    },
  };
}
