import { createElement, Fragment, type ReactNode } from 'react';
import { applyCasePrefix } from './letter-case';
import type { FilledText, FunctionTerm, PlaceholderNames, TermParams } from './term-types';

const PLACEHOLDER = /\{(\^{1,3}|_)?([A-Za-z]\w*)\}/g;

/** Fills each `{name}` from `params`. A missing parameter leaves nothing; values are never searched for placeholders. */
export function fillTemplate(text: string, params: TermParams): FilledText {
  const pieces: ReactNode[] = [];
  let run = '';
  let position = 0;

  for (const match of text.matchAll(PLACEHOLDER)) {
    const [placeholder, prefix = '', name = ''] = match;
    const value = params[name];
    run += text.slice(position, match.index);
    position = match.index + placeholder.length;

    if (typeof value === 'function') {
      pieces.push(run, createElement(Fragment, { key: match.index }, value()));
      run = '';
    } else {
      run += applyCasePrefix(prefix, String(value ?? ''));
    }
  }

  run += text.slice(position);
  return pieces.length === 0 ? run : [...pieces, run].filter((piece) => piece !== '');
}

/** Makes the function term that fills one template. Its placeholders become its typed parameters. */
export function template<const Text extends string>(text: Text): FunctionTerm<PlaceholderNames<Text>> {
  return ({ format }) => format(text);
}
