import type { FlowName } from '#/component/route-names';
import type { ComponentClass, Mixin, ParentOf } from '#/framework/component/types';
import type { MergedEntries, Sheet } from '#/framework/theme/style-sheet';
import type { NavigationObject } from '#/navigation/route-entry';
import type { BasePage } from '../base-pages/base-page';
import type { BasePageName, PageType } from '../base-pages/base-page-rules';
import type { BasePages } from '../base-pages/base-pages';

/** A base page, or a component made on one. */
export interface ParentPage {
  displayName: string;
  getComponentClass(): ComponentClass & { pagePrefix: string };
}

export interface PageEntry extends NavigationObject {
  /** Chooses the base page; without it the flow does. */
  pageType?: PageType;
  /** The base page itself. Wins over `pageType`. */
  parentPage?: ParentPage;
}

/** The flows that a page takes part in. */
export type NavigationTable = { [Flow in FlowName]?: PageEntry };

/** Turns a misspelt flow or entry key into a compile error. */
export type KnownKeys<Table> = {
  [Flow in keyof Table]: Flow extends FlowName
    ? { [Key in Exclude<keyof Table[Flow], keyof PageEntry>]: never }
    : never;
};

type ClassOfPage<Page> = Page extends { getComponentClass(): infer Class } ? Class : never;

type BaseOfEntry<Flow, Entry> = Entry extends { parentPage: infer Page }
  ? ClassOfPage<Page>
  : ClassOfPage<ReturnType<(typeof BasePages)[BasePageName<Flow, Entry> & keyof typeof BasePages]>>;

type BasesOf<Table> = { [Flow in keyof Table]-?: BaseOfEntry<Flow, Table[Flow]> }[keyof Table];

type SoleOr<All, Fallback, One = All> = true extends (
  One extends unknown
    ? [All] extends [One]
      ? never
      : true
    : never
)
  ? Fallback
  : All;

/** A page on several base pages may rely only on what all have. */
export type BaseOf<Table> = Extract<SoleOr<BasesOf<Table>, ClassOfPage<typeof BasePage>>, ComponentClass>;

type Styled<Base extends ComponentClass, Own> = [Own] extends [Sheet<infer Entries>]
  ? { styleSheet: Sheet<MergedEntries<[InstanceType<Base>['styleSheet' & keyof InstanceType<Base>]], Entries>> }
  : unknown;

/** The class that a page extends: its base page with its mixins and its own sheet. */
export type PageParent<Table, Mixins extends readonly Mixin[], Own> = ParentOf<
  BaseOf<Table>,
  Mixins,
  Styled<BaseOf<Table>, Own>
>;
