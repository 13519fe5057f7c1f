import { createElement } from 'react';
import { componentFactory } from '#/component/component-factory';
import { type FlowName, isFlowName, type PageName } from '#/component/route-names';
import type { ComponentClass, Definer, ElementOf, Mixin } from '#/framework/component/types';
import type { Sheet } from '#/framework/theme/style-sheet';
import type { SceneElementProps } from '#/navigation/route-entry';
import { registerRoute } from '#/navigation/route-registry';
import type { BasePage } from '../base-pages/base-page';
import { chooseBasePageName } from '../base-pages/base-page-rules';
import { withStyles } from '../base-pages/with-styles';
import type { BaseOf, KnownKeys, NavigationTable, PageEntry, PageParent, ParentPage } from './page-types';

export interface PageOptions<Table, Mixins, Own> {
  navigation: Table;
  /** The page's own entries. They are laid over those of whichever base page it stands on. */
  styles?: Own;
  mixins?: Mixins;
}

export interface Page<Class extends ComponentClass> {
  name: PageName;
  getPageComponent(flow: FlowName): ElementOf<Class>;
}

type BasePageTable = Record<string, (() => ParentPage) | undefined>;

/** Makes a `pageFactory` whose pages may stand on these base pages. */
export function createPageFactory(basePages: BasePageTable) {
  function pageFactory<
    const Table extends NavigationTable,
    Class extends ComponentClass,
    const Mixins extends readonly Mixin[] = [],
    Own extends Sheet | undefined = undefined,
  >(
    name: PageName,
    options: PageOptions<
      Table & NoInfer<KnownKeys<Table>>,
      Mixins & readonly Mixin<ComponentClass, InstanceType<BaseOf<NoInfer<Table>>>>[],
      Own
    >,
    define: Definer<PageParent<Table, Mixins, Own>, Class>,
  ): Page<Class>;
  function pageFactory(
    name: PageName,
    { navigation, styles, mixins = [] }: PageOptions<NavigationTable, readonly Mixin[], Sheet>,
    define: Definer<never, ComponentClass>,
  ): Page<ComponentClass> {
    const components = new Map<ParentPage, ElementOf<ComponentClass>>();

    function getPageComponent(flow: FlowName) {
      const base = findBasePage(basePages, flow, navigation[flow] ?? {});
      const component = components.get(base) ?? makePage(name, base, mixins, styles, define);
      components.set(base, component);
      return component;
    }

    for (const flow of Object.keys(navigation).filter(isFlowName)) {
      const { pageType, parentPage, ...entry } = navigation[flow] ?? {};
      const createPage = (props: SceneElementProps, key: string) =>
        createElement(getPageComponent(flow), { ...props, key });
      registerRoute({ ...entry, flow, page: name, createPage });
    }
    return { name, getPageComponent };
  }

  return pageFactory;
}

function findBasePage(known: BasePageTable, flow: FlowName, { parentPage, pageType }: PageEntry): ParentPage {
  const name = chooseBasePageName(flow, pageType);
  const base = parentPage ?? known[name]?.();
  if (!base) throw new Error(`There is no base page ${name}`);
  return base;
}

function makePage(
  name: PageName,
  base: ParentPage,
  mixins: readonly Mixin[],
  styles: Sheet | undefined,
  define: Definer<never, ComponentClass>,
) {
  // The signature above has checked the definer against its real parent; here that is known only as some page.
  const parent = base as typeof BasePage;
  return componentFactory(
    { name: parent.getComponentClass().pagePrefix + name, displayName: name },
    ({ Parent, componentName }) => {
      const Mixed = mixins.reduce<ComponentClass>((Class, mixin) => mixin({ Parent: Class, componentName }), Parent);
      return define({
        Parent: (styles ? withStyles(styles)({ Parent: Mixed, componentName }) : Mixed) as never,
        componentName,
      });
    },
    parent,
  );
}
