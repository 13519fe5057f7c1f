import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { isRecord, noe } from '#/core/utils/records';
import { capitalize } from '#/core/utils/text';
import type { DemoOptions } from '#/devtools/demo-renderer';
import { DemoSandbox } from '#/devtools/demo-sandbox';
import type { InstanceOf } from '#/framework/component/types';
import { BasePage } from '#/ui/frame/base-pages/base-page';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { joinDemoChain } from './demo-routes';
import { demoStyles } from './demo-styles';

const TYPING_PAUSE_MS = 150;

interface DemoChoices {
  filter: string | undefined;
  selectedComponent: string | undefined;
  /** One record for all renderers: those that use the same option see the same value. */
  options: DemoOptions;
}

/** The empty first page of the flow, and the base of the others. In debug mode its choices outlive it. */
export const ComponentDemoPage = componentFactory(
  'ComponentDemoPage',
  ({ Parent }) =>
    class ComponentDemoPage extends Parent {
      override styleSheet = demoStyles;

      /** What was saved for this route wins over what the demo pages noted themselves. */
      getDeveloperSessionFieldValue(key: string): unknown {
        const { routeInfo } = this.props;
        if (!routeInfo) return undefined;
        const value =
          this.getDeveloperSessionProp(`pageData.${routeInfo.flow}/${routeInfo.page}.${key}`) ??
          this.getDeveloperSessionProp(`pageData.${routeInfo.page}.${key}`);
        return noe(value) ? undefined : value;
      }

      private getStartChoices({ state }: ResolveArgs): DemoChoices {
        const readText = (key: string) => {
          const value = state.ui.intentParams[key] || this.getDeveloperSessionFieldValue(key);
          return typeof value === 'string' ? value : undefined;
        };
        const selectedComponent = readText('component');
        const options = this.getDeveloperSessionFieldValue(`componentState.${selectedComponent}`);
        return { filter: readText('filter'), selectedComponent, options: isRecord(options) ? options : {} };
      }

      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          ...this.getState<DemoChoices>(this.getStartChoices(args)),
          currentUser: args.selectors.getCurrentUser(args.state),
        };
      }

      updateFilter(text: string | null): void {
        const filter = text ?? '';
        const apply = () => {
          this.getApp().setDeveloperPageData('FieldDemoPage.filter', filter);
          this.setState({ filter });
        };
        this.pending(apply, TYPING_PAUSE_MS, 'updateFilter');
      }

      updateSelectedComponent(selectedComponent: string): void {
        this.getApp().setDeveloperPageData('MiscDemoPage.component', selectedComponent);
        this.setState({ selectedComponent });
        this.updateOptions({});
      }

      /** Only the options are noted: page data can be saved on the device, where the user's record must not go. */
      updateOptions(changes: DemoOptions): void {
        const { selectedComponent, options: former } = this.getState();
        const options = { ...former, ...changes };
        this.getApp().setDeveloperPageData(`MiscDemoPage.componentState.${selectedComponent}`, options);
        this.setState({ options });
      }

      override renderPageHeaderBar(): null {
        return null;
      }

      override render(children?: ReactNode): ReactNode {
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageContentContainer', 'containerBackground')}>
            <DemoSandbox>{children}</DemoSandbox>
          </ContainerView>,
        );
      }
    },
  BasePage,
);

export type DemoPage = InstanceOf<typeof ComponentDemoPage>;

/** Makes a further page of the demo at the end of the chain: "extra" gives `ExtraDemoPage`. */
export function componentDemoPageFactory(name: string, renderContent: (page: DemoPage) => ReactNode) {
  const pageName = `${capitalize(name)}DemoPage` as const;
  const Page = componentFactory(
    pageName,
    ({ Parent }) =>
      class extends Parent {
        override componentMounting(): void {
          super.componentMounting();
          // For the developer's console.
          Object.assign(globalThis, { demo: this });
        }

        override render(): ReactNode {
          return super.render(renderContent(this));
        }
      },
    ComponentDemoPage,
  );
  joinDemoChain(pageName, (props, key) => <Page {...props} key={key} />);
  return Page;
}
