import { Theme } from '#/core/theme/theme';
import { toSystemAddress } from './addresses';
import { type DOMInterceptor, sanitizeTree } from './sanitize';
import { parseTemplate } from './template';
import { type ExpressionSources, getExpressionValues, getTemplateData } from './template-values';

const theme = new Theme().getThemeProperties();

interface Options extends Partial<ExpressionSources> {
  patientName?: string;
  intercept?: DOMInterceptor;
}

function show(content: string, { patientName, intercept, ...sources }: Options = {}): string {
  const keys = getTemplateData(patientName ? { id: 5, full_name: patientName } : undefined);
  const names = getExpressionValues({ theme, ...sources });
  return sanitizeTree(parseTemplate(content, { theme, keys, names }), intercept);
}

describe('templates', () => {
  test.each([
    ['{ROUND:{MUL:DEFAULT_PADDING:0.2083}}px', '5px'],
    ['{ ADD:1:2 } {ADD: 1:2} {ADD:a:1} {ADD:true:1}', '3 {ADD: 1:2} a1 2'],
    ['{foo} {MUL} {{DEFAULT_PADDING}} {MUL:{DEFAULT_PADDING}px:2}', 'foo MUL 24 48'],
    ['{ROUND:-2.5} {FLOOR:1.9} {CEIL:1.1} {CLAMP:7:0:5} {MUL:a}', '-2 1 2 5 NaN'],
    ['{IF:10:>:9:y:n}{IF:b:<=:a:y:n}{IF:true:==:1:y:n}{IF:a:!=:1:y:n}{IF:1:?:1:y:n}{IF:1:==:2:y}', 'ynyyn'],
    ['{CAPITALIZE:élan-vital} {UPPER:!!CURRENT_VISIT_TYPE_NAME!!}', 'Élan-Vital GENERAL'],
    ['{GREY03_COLOR} {OPAQUE_COLOR:{FADED_COLOR:MAIN_COLOR}}', `${theme.GREY03_COLOR} ${theme.MAIN_COLOR}`],
    ['{FONT_REGULAR}', 'FONT_REGULAR'],
    ['!!NOT_EXIST!!|!!NOT_VALID-|!! !!', '|!!NOT_VALID-|!! !!'],
    ['!!CURRENT_PATIENT_ID!!|!!CURRENT_PATIENT_ID_ENCODED!!|!!CURRENT_PATIENT_FULL_NAME!!', '|0|Patient'],
    ['<style>p { color: {RED_COLOR}; }</style>', `<style>p { color: ${theme.RED_COLOR}; }</style>`],
  ])('%s', (content, expected) => {
    expect(show(content)).toBe(expected);
  });

  test('a dialog has its own padding', () => {
    const content = '{IF:MASTER_CONTEXT:==:MODAL:in:out} {DEFAULT_PADDING}';
    expect(show(content, { masterContext: 'modal' })).toBe(`in ${theme.DEFAULT_MODAL_PADDING}`);
    expect(show(content, { masterContext: 'page' })).toBe(`out ${theme.DEFAULT_PADDING}`);
  });

  test('an unknown command is marked and the rest goes on', () => {
    const warn = jest.spyOn(console, 'warn').mockImplementation(() => {});
    expect(show('{constructor:1} {ADD:1:1}')).toBe("'&lt;ERROR&gt;' 2");
    expect(warn).toHaveBeenCalledWith(expect.stringMatching(/^Invalid command .*: constructor$/));
    warn.mockRestore();
  });

  test('a value is text wherever it stands, and is never evaluated', () => {
    const name = '<b>{USER_EMAIL} x=" !!TICKET_URL!!';
    const options = { patientName: name, user: { first_name: name, email: 'ann@example.test' } };
    const asText = '&lt;b&gt;{USER_EMAIL} x=" !!TICKET_URL!!';

    for (const placeholder of ['!!CURRENT_PATIENT_FULL_NAME!!', '{USER_FIRST_NAME}', '{{USER_FIRST_NAME}}']) {
      expect(show(placeholder, options)).toBe(asText);
      expect(show(`<i title=${placeholder}></i>`, options)).toBe(`<i title="${asText.replace('"', '&quot;')}"></i>`);
    }
    expect(show('<style>{USER_NAME}</style>', { user: { name: '</style><b>' } })).not.toContain('<b>');
    expect(show('!!CURRENT_PATIENT_FULL_NAME_ENCODED!!', { patientName: 'Zoë Li' })).toBe('Zo%C3%AB%20Li');
  });

  test('secrets are out of reach, also inside other fields', () => {
    const secrets = {
      secure_authentication_token: 'hush-token',
      vault_access_token: 'hush-1',
      vault_access_key: 'hush-2',
      vault_secret_key: 'hush-3',
      password: 'hush-4',
      apiKey: 'hush-5',
      thumb_url: 'https://practice.test/a.png?t=hush-token',
    };
    const record = { ...secrets, name: 'Ann' };
    const content = ['', 'USER_', 'PRACTICE_']
      .flatMap((prefix) => Object.keys(record).map((field) => `{${prefix}${field.toUpperCase()}}`))
      .join(' ');

    const shown = show(content, { data: record, user: record, practice: record });
    expect(shown).not.toContain('hush');
    expect(shown.match(/Ann/g)).toHaveLength(3);
  });

  test.each([
    [
      '<b title="{USER_EMAIL}">{USER_EMAIL}</b><a href="x:{LOWER:USER_EMAIL}"></a>',
      '<b title="A@b.c">A@b.c</b><a href="x:a@b.c" target="_system"></a>',
    ],
    ['<img src="x?{USER_EMAIL}&{USER_NONE}&{PRACTICE_NAME}">', '<img src="x?&amp;&amp;Maple">'],
    ['<img src="{IF:USER_EMAIL:==:a:b:c}{{USER_EMAIL}}!!CURRENT_PATIENT_FULL_NAME!!">', '<img src="">'],
    ['<link href="x"><style>b { top: url(x) }</style>', '<link href="x"><style>b { top: url(x) }</style>'],
    [
      '{USER_EMAIL}<link href="x"><style>b { top: url(x) }</style><style>b { top: 0 }</style>',
      'A@b.c<style>b { top: 0 }</style>',
    ],
    ['{USER_EMAIL}<svg><style>b { top: &#117;rl(x) }</style></svg>', 'A@b.c<svg></svg>'],
    [
      '{USER_EMAIL}<b style="top:0;color:url(x)" background="x"></b><img src="x" loading="lazy" srcset="y">',
      'A@b.c<b style="top:0px;"></b><img src="x">',
    ],
    [
      '{USER_EMAIL}<svg><path fill="url(#a)" mask="url(x#a)"></path></svg>',
      'A@b.c<svg><path fill="url(#a)" mask=""></path></svg>',
    ],
  ])("a person's values go where people read or press: %s", (content, expected) => {
    expect(show(content, { user: { email: 'A@b.c' }, practice: { name: 'Maple' }, patientName: 'Ann' })).toBe(expected);
  });

  test.each([
    `${'{'.repeat(20_000)}a${'}'.repeat(20_000)}`,
    '<div>'.repeat(20_000),
    '<a href="x <b style=";:">{IF:}{TEXT_COLOR:}\ufdd09\ufdd0&#xfdd0;9&#xfdd0;</i><',
  ])('malformed content %# shows what it can', (content) => {
    expect(show(`start${content}`)).toMatch(/^start/);
  });
});

describe('sanitising', () => {
  test.each([
    ['a<SCRIPT>x</SCRIPT><object><b>x</b></object><embed src=x><base href=x><meta content=x>b', 'ab'],
    ['<iframe srcdoc="x"></iframe><b srcdoc="x" OnClick="x" a"b="1" id="k"></b>', '<b id="k"></b>'],
    ['<a href=" java&#9;Script:x" target="_top">a</a>', '<a target="_system">a</a>'],
    ['<a href="{ADD:java:script}:x">a</a>', '<a target="_system">a</a>'],
    [
      '<area href="tel:1" target="_top"><area href="javascript:x">',
      '<area href="tel:1" target="_system"><area target="_system">',
    ],
    ['a<template shadowrootmode="closed"><a href="https://x.test">x</a></template>b', 'ab'],
    ['<style><img onerror=x></style><xmp><b></xmp>', '<style>\\3c img onerror=x></style><pre>&lt;b&gt;</pre>'],
    ['<b style="line-height:1.5;font-weight:700"></b>', '<b style="font-weight:700;line-height:1.5;"></b>'],
    ['<b style="padding-bottom:{ADD:DEFAULT_PADDING:-5};"></b>', '<b style="padding-bottom:19px;"></b>'],
  ])('%s', (content, expected) => {
    expect(show(content)).toBe(expected);
  });

  test('what an interceptor makes of a node obeys the same rules', () => {
    const renamed: Record<string, string> = { 'md-button': 'a', 'md-code': 'script' };
    const intercept: DOMInterceptor = (node) => Object.assign(node, { name: renamed[node.name] ?? node.name });
    expect(show('<md-button onclick="x">go</md-button><md-code>x</md-code>', { intercept })).toBe(
      '<a target="_system">go</a>',
    );
  });
});

test.each([
  ['tel:123', 'tel://123'],
  ['https:///practice.test', 'https://practice.test'],
  ['TEL:123', 'TEL:123'],
  ['mailto:a@example.test', 'mailto:a@example.test'],
  ['\u0001java\nscript:x', undefined],
  ['data:text/html,x', undefined],
  ['file:///data', undefined],
  ['/?link=x', undefined],
])('the link %j opens %s', (address, expected) => {
  expect(toSystemAddress(address)).toBe(expected);
});
