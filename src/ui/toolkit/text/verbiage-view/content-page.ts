import { escapeStyleText, generateStyleSheetFromStyles } from '#/core/html/css';
import { generateFontStyleTag } from '#/core/html/font-style-tag';
import { hashString, toPolicyHash } from '#/core/utils/digest';
import { webContent } from '#/phone/screen/web-content';
import type { ContentRules } from './content-rules';

const WRAPPER = 'ombrixAppVerbiageViewContentWrapperDiv';
/** Some phones fail on a taller web view. */
export const GREATEST_HEIGHT = 8000;

/** Pictures and fonts arrive late and nothing announces them all, so it polls; only a change is posted. */
const MEASURING_SCRIPT = `var lastSize;
function measure() {
  var wrapper = findElement('${WRAPPER}');
  if (!wrapper) return;
  var box = wrapper.getBoundingClientRect();
  var size = JSON.stringify({ width: box.width, height: Math.min(Math.ceil(box.height), ${GREATEST_HEIGHT}) });
  if (size === lastSize) return;
  try { postToApp(size); lastSize = size; } catch (error) {}
}
setTimeout(measure, 5);
setInterval(measure, 100);
addEventListener('resize', measure);`;

/** Should anything slip past the sanitiser, it still can't run: the page's own script is named by its digest. */
function getContentPolicy(script: string): string {
  return [
    "default-src 'none'",
    `script-src ${toPolicyHash(script)}`,
    "style-src 'unsafe-inline' https:",
    'font-src data: https:',
    'img-src data: https: http:',
    'media-src data: https: http:',
    "base-uri 'none'",
    "form-action 'none'",
  ].join('; ');
}

export interface ContentPage {
  /** Sanitised markup. */
  content: string;
  rules: ContentRules;
  /** Rules that also reach `html` and `body`. */
  bodyRules?: ContentRules;
  /** Makes the page post its `width` and `height`. */
  measures?: boolean;
}

/** The whole page for the web view. Equal input gives equal text, so that the view does not reload. */
export function buildContentPage({ content, rules, bodyRules, measures }: ContentPage): string {
  const contentClass = `ombrixAppVerbiageView_${hashString(content).toUpperCase()}`;
  const roots = `html,body,.${WRAPPER}.${contentClass}`;
  const css = [
    `${roots}{padding:0;margin:0;border-width:0;overflow-x:hidden;overflow-y:auto;overflow-wrap:break-word;}`,
    generateStyleSheetFromStyles(rules, `.${contentClass}`),
    generateStyleSheetFromStyles(bodyRules, roots),
  ].join(' ');
  const script = `${webContent.bridgeScript}\n${measures ? MEASURING_SCRIPT : ''}`;
  const body = /<\/(html|body|div)>/.test(content) ? content : `<div>${content}</div>`;

  return [
    '<!DOCTYPE html><html><head>',
    `<meta http-equiv="Content-Security-Policy" content="${getContentPolicy(script)}">`,
    '<meta name="viewport" content="width=device-width, initial-scale=1">',
    `<style type="text/css">${escapeStyleText(css)}</style>`,
    generateFontStyleTag(),
    // Ahead of the content, so that links are caught however malformed that is.
    `<script>${script}</script>`,
    `</head><body><div id="${WRAPPER}" class="${WRAPPER} ${contentClass}">${body}</div></body></html>`,
  ].join('');
}
