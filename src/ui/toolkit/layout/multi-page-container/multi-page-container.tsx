import { Children, cloneElement, Fragment, isValidElement, type ReactElement, type ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import { get } from '#/core/utils/records';
import type { Style } from '#/framework/theme/style';
import { multiPageContainerStyles } from './multi-page-container-styles';

/** The rest of the width is left to the borders. */
const PAGES_WIDTH_PERCENT = 98;
const REMOVED_CONTEXTS = { pageButtons: true };

export interface MultiPageContainerProps extends ComponentProps {
  columns?: number;
  /** For every page; `pageRef` receives each page with its name. */
  pageProps?: Record<string, unknown> & { pageRef?: (page: object, name: string | undefined) => void };
  routeInfo?: object;
  /** A list gives one style for each child. */
  pageContainerStyle?: Style | (Style | undefined)[];
  /** False removes the lines between the pages. */
  pageBorders?: boolean;
}

/** Shows pages side by side, without their insets and buttons. */
export const MultiPageContainer = componentFactory(
  'MultiPageContainer',
  ({ Parent }) =>
    class MultiPageContainer extends Parent {
      declare readonly props: MultiPageContainerProps;
      override styleSheet = multiPageContainerStyles;

      private makePageReference(name: string | undefined) {
        return (page: object | null) => {
          if (page) this.props.pageProps?.pageRef?.call(this, page, name);
        };
      }

      private embed(page: ReactElement<Record<string, unknown>>): ReactNode {
        const name = get<string>(page.type, 'displayName') ?? get<string>(page.type, 'name');
        return cloneElement(page, {
          routeInfo: this.props.routeInfo,
          removeContexts: REMOVED_CONTEXTS,
          basePageContainerStyle: undefined,
          mainColumnStyle: this.style('pageMainColumn'),
          mainContextRoot: this.style('pageMainContext'),
          pageBackgroundImage: undefined,
          ...this.props.pageProps,
          ref: this.memoize(this.makePageReference, name),
        });
      }

      override render(children?: ReactNode): ReactNode {
        const { columns = 1, pageBorders = true, pageContainerStyle, style, testID } = this.props;
        const width = { flexBasis: `${PAGES_WIDTH_PERCENT / columns}%` } as const;
        let shown = 0;
        const pages = Children.map(this.getChildren(children), (page, position) => {
          if (!isValidElement<Record<string, unknown>>(page)) return null;
          const startsLine = shown++ % columns === 0;
          const ownStyle = Array.isArray(pageContainerStyle) ? pageContainerStyle[position] : pageContainerStyle;
          return (
            <Fragment key={page.key}>
              {pageBorders && !startsLine && <View style={this.style('pageContainerBorder')} testID="pageBorder" />}
              <View style={this.style('pageContainer', ownStyle, width)}>{this.embed(page)}</View>
            </Fragment>
          );
        });
        return (
          <View style={this.style('container', style)} testID={testID}>
            {pages}
          </View>
        );
      }
    },
);
