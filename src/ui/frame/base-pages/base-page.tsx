import type { ReactElement, ReactNode } from 'react';
import type { LogoutOptions } from '#/component/application-services';
import { componentFactory } from '#/component/component-factory';
import type { LayoutOptions, LayoutProps } from '#/component/layout-context';
import { REQUEST_FLOWS } from '#/component/route-names';
import type { ResolveArgs } from '#/component/store-binding';
import type { IntentParams } from '#/core/records/ui';
import type { StyleValue } from '#/framework/theme/style';
import { Scene, type SceneProps } from '#/ui/frame/scene/scene';
import { PatientRow } from '#/ui/people/patient-row/patient-row';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { basePageStyles } from './base-page-styles';
import { toLinkProps } from './link-props';

/** What every page takes. The intent parameters lie under these, so whatever a page adds is optional. */
export interface PageProps extends SceneProps, LayoutOptions {
  /** Added to the element with the layout context "main". */
  mainContextRoot?: StyleValue;
  pageButtonsContextRoot?: StyleValue;
}

type LaidOutProps = LayoutProps & { style?: StyleValue };

/** The root of every page. It shows the element with `layoutContext="main"` of what it is given, and nothing else. */
export const BasePage = componentFactory(
  'BasePage',
  ({ Parent }) =>
    class BasePage extends Parent {
      declare readonly props: PageProps;
      static pagePrefix = '';
      override styleSheet = basePageStyles;
      private intentParams: IntentParams | undefined;

      override resolveProps(props: this['props']): this['props'] {
        this.intentParams = this.getStore().getState().ui.intentParams;
        return super.resolveProps({ ...toLinkProps(this.intentParams), ...props });
      }

      override shouldClearInternalPropsCache(): boolean {
        return (
          super.shouldClearInternalPropsCache() || this.intentParams !== this.getStore().getState().ui.intentParams
        );
      }

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          intentParams: state.ui.intentParams,
          /** Whom the page is about, to stand above its content. A family reads it on each page of a request. */
          subject: this.isCurrentFlow(REQUEST_FLOWS) ? selectors.getFamilyPatient(state) : undefined,
        };
      }

      logout(options?: LogoutOptions): Promise<void> {
        return this.userLogout(options);
      }

      /** Drawn behind the content. */
      renderPageBackgroundImage(): ReactNode {
        return null;
      }

      /** What a base page adds to the "main" element, under the element's own style. */
      getMainContextStyle(): StyleValue {
        return this.props.mainContextRoot;
      }

      getLayoutProps(_element: ReactElement, props: LaidOutProps): LaidOutProps | undefined {
        const { context } = this.getElementLayoutContext(this.props, props);
        if (context === 'main')
          return { style: this.style('mainContextRoot', this.getMainContextStyle(), props.style) };
        if (context !== 'pageButtons') return undefined;
        return { style: this.style('pageButtonsContextRoot', this.props.pageButtonsContextRoot, props.style) };
      }

      override render(children?: ReactNode): ReactNode {
        const { removeContexts } = this.props;
        const { subject } = this.getState();
        const { contexts } = this.processElements<LaidOutProps>(this.getChildren(children), {
          removeContexts,
          getElementProps: this.getLayoutProps,
        });
        return super.render(
          <ContainerView style={this.style('pageRootContainer', 'pageStyle')}>
            {this.renderPageBackgroundImage()}
            {subject && <PatientRow patient={subject} testID="pageSubject" />}
            {contexts.main}
          </ContainerView>,
        );
      }
    },
  Scene,
);

/** `BasePage` or any page made on it, as a parent. */
export type AnyBasePage = Pick<typeof BasePage, 'getComponentClass'>;
