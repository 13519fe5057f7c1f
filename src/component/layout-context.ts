import type { ReactElement, ReactNode } from 'react';

type ContextName = string | number | boolean;
export type LayoutContextEntry = ContextName | { name: string; remove?: boolean };

/** The place an element asks for in a page's layout: a name, or a record of names by surrounding. */
export type LayoutContextSpec =
  ContextName | { mobile?: LayoutContextEntry; page?: LayoutContextEntry; modal?: LayoutContextEntry };

export interface LayoutProps {
  layoutContext?: LayoutContextSpec;
}

export interface LayoutOptions {
  /** The contexts whose elements are left out of the layout. */
  removeContexts?: Record<string, boolean> | ((context: string | undefined, props: LayoutProps) => boolean);
}

export interface ElementLayoutContext {
  definesContext: boolean;
  context: string | undefined;
  removeElement: boolean;
}

export interface ProcessedElements {
  elements: ReactNode;
  /** The last element that declared each context, also where it was removed from `elements`. */
  contexts: Record<string, ReactElement | undefined>;
}
