import webFonts from '../../../assets/fonts/web-fonts.json';

/**
 * A `style` element with the app's five faces for the head of web content. The faces are embedded, since a sandboxed
 * page can't reach the app's files; its content policy must allow `font-src data:`.
 */
export function generateFontStyleTag(): string {
  const rules = Object.entries(webFonts).map(
    ([family, uri]) => `@font-face{font-family:"${family}";src:url(${uri}) format("woff2");}`,
  );
  return `<style>${rules.join('\n\n')}</style>`;
}
