import { getAsset } from '#/core/editor-assets';
import { generateFontStyleTag } from '#/core/html/font-style-tag';
import { decodeBase64 } from '#/core/utils/base64';
import { toPolicyHash } from '#/core/utils/digest';
import { escapeHTML } from '#/core/utils/text';
import type { TextTermKey } from '#/locales/terms';
import { webContent } from '#/phone/screen/web-content';
import { EDITOR_SCRIPT } from './editor-script';

const toText = (uri: string) => decodeBase64(uri.slice(uri.indexOf(',') + 1));

let kept: { script: string; policy: string } | undefined;

/** The one script of every editor's page, and the policy that lets nothing else run there. */
function getScript(): { script: string; policy: string } {
  if (kept) return kept;
  const files = ['purify.js', 'squire.js'].map((name) => toText(getAsset(name, true)));
  const script = [webContent.bridgeScript, ...files, EDITOR_SCRIPT].join('\n;');
  const policy = [
    "default-src 'none'",
    `script-src ${toPolicyHash(script)}`,
    "style-src 'unsafe-inline'",
    'font-src data:',
    'img-src data: https:',
    "base-uri 'none'",
    "form-action 'none'",
  ].join('; ');
  kept = { script, policy };
  return kept;
}

const LINES = { full: 'M3 5h18M3 19h18', short: 'M3 12h12', centred: 'M6 12h12', beside: 'M10 5h11M10 12h11M10 19h11' };

/** Drawn as strokes in a square of 24. */
const ICONS = {
  link: 'M10 14a4 4 0 0 0 6 0l3-3a4 4 0 0 0-6-6l-1 1M14 10a4 4 0 0 0-6 0l-3 3a4 4 0 0 0 6 6l1-1',
  alignLeft: LINES.full + LINES.short,
  alignCenter: LINES.full + LINES.centred,
  numberedList: `${LINES.beside}M4 3v5M3 11h3l-3 4h3M3 17h3v4h-3`,
  bulletedList: `${LINES.beside}M4 5h.01M4 12h.01M4 19h.01`,
  outdent: `${LINES.full}M11 12h10M7 9l-4 3 4 3`,
  indent: `${LINES.full}M11 12h10M3 9l4 3-4 3`,
  source: 'M8 7l-5 5 5 5M16 7l5 5-5 5',
  applyLink: 'M4 12l5 6L20 6',
};

/** Readable as text or behind it. */
const COLORS = [
  '#26343f',
  '#5a6975',
  '#c22f3a',
  '#a8560f',
  '#1d7a4a',
  '#2868b8',
  '#7a4bb0',
  '#fff2a8',
  '#d5f0dc',
  '#d6e6fa',
];

type Translate = (term: TextTermKey) => string;

function buildToolbar(translate: Translate): string {
  const label = (term: TextTermKey) =>
    `aria-label="${escapeHTML(translate(term))}" title="${escapeHTML(translate(term))}"`;
  const button = (command: string, term: TextTermKey, content: string) =>
    `<button type="button" data-command="${command}" ${label(term)}>${content}</button>`;
  const icon = (command: keyof typeof ICONS, term: TextTermKey) =>
    button(command, term, `<svg viewBox="0 0 24 24" aria-hidden="true"><path d="${ICONS[command]}"/></svg>`);
  const swatches = COLORS.map(
    (color) => `<button type="button" value="${color}" aria-label="${color}" style="background:${color}"></button>`,
  );
  const styles = [
    ['P', translate('editor_paragraph')],
    ...[1, 2, 3].map((level) => [`H${level}`, `${translate('editor_heading')} ${level}`]),
  ].map(([value, caption]) => `<option value="${value}">${escapeHTML(caption)}</option>`);

  return `<div id="toolbar" role="toolbar">
<select id="blockStyle" ${label('editor_text_style')}>${styles.join('')}</select>
${button('bold', 'editor_bold', '<b>B</b>')}${button('italic', 'editor_italic', '<i>I</i>')}
${button('textColor', 'editor_text_color', '<span class="textColor">A</span>')}${button('backgroundColor', 'editor_background_color', '<span class="backgroundColor">A</span>')}
${icon('link', 'editor_link')}${icon('alignLeft', 'editor_align_left')}${icon('alignCenter', 'editor_align_center')}
${icon('numberedList', 'editor_numbered_list')}${icon('bulletedList', 'editor_bulleted_list')}
${icon('outdent', 'editor_outdent')}${icon('indent', 'editor_indent')}${icon('source', 'editor_source')}
</div>
<div id="colorBar" hidden>${swatches.join('')}<button type="button" value="" ${label('editor_no_color')}>&times;</button></div>
<div id="linkBar" hidden><input id="linkInput" type="url" placeholder="https://" ${label('editor_link_address')}>${icon('applyLink', 'editor_link')}</div>`;
}

const buildCSS = (color: string) => `
html,body{height:100%;margin:0}
body{display:flex;flex-direction:column;font:16px/1.5 OpenSans-Regular,sans-serif;color:#26343f;box-sizing:border-box}
[hidden]{display:none!important}
#toolbar{display:flex;flex-wrap:wrap;flex:none;border-bottom:1px solid #e0e6ea;background:#f2f5f7}
button,select{min-width:38px;height:40px;padding:0 8px;border:0;border-radius:4px;background:none;color:inherit;font:inherit;box-sizing:border-box}
button[aria-pressed=true]{color:#fff;background:${color}}
button:focus-visible,select:focus-visible{outline:2px solid ${color}}
svg{width:20px;height:20px;display:block;fill:none;stroke:currentColor;stroke-width:2;stroke-linecap:round;stroke-linejoin:round}
.textColor{color:#c22f3a;border-bottom:3px solid #c22f3a;line-height:1.2}
.backgroundColor{background:#fff2a8;padding:0 5px;line-height:1.4}
#colorBar{display:flex;flex-wrap:wrap;gap:6px;flex:none;padding:6px;border-bottom:1px solid #e0e6ea}
#colorBar button{min-width:34px;height:34px;border:1px solid #e0e6ea}
#linkBar{display:flex;flex:none;padding:4px;border-bottom:1px solid #e0e6ea}
#linkInput{flex:1;min-width:0;font:inherit;padding:4px 8px;border:1px solid #a5b1bb;border-radius:4px}
#content,#source{flex:1;min-height:0;overflow:auto;padding:12px;outline:0;box-sizing:border-box;overflow-wrap:anywhere}
#source{width:100%;border:0;resize:none;font:14px/1.5 monospace}
.showsSource #toolbar>:not([data-command=source]){opacity:.3;pointer-events:none}
#content p{margin:0 0 .6em}
blockquote{margin:0 0 0 1em;padding-left:1em;border-left:2px solid #e0e6ea}`;

export interface EditorPage {
  /** HTML from anywhere. It enters the page as the text of an input, and is cleaned there. */
  content: string;
  /** Another number makes another page, which loads even with the same content. */
  load: number;
  /** What screen readers call the text. */
  title: string;
  color: string;
  translate: Translate;
}

export function buildEditorPage({ content, load, title, color, translate }: EditorPage): string {
  const { script, policy } = getScript();
  return [
    '<!DOCTYPE html><html><head><meta charset="utf-8">',
    `<meta http-equiv="Content-Security-Policy" content="${policy}">`,
    '<meta name="viewport" content="width=device-width, initial-scale=1">',
    `<style>${buildCSS(color)}</style>${generateFontStyleTag()}</head><body data-load="${load}">`,
    buildToolbar(translate),
    `<div id="content" role="textbox" aria-multiline="true" aria-label="${escapeHTML(title)}"></div>`,
    // The line break keeps the parser from dropping one that the content begins with.
    `<textarea id="source" hidden aria-label="${escapeHTML(translate('editor_source'))}">\n${escapeHTML(content)}</textarea>`,
    `<script>${script}</script></body></html>`,
  ].join('');
}
