import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { Verbiage } from '#/component/client-text';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import type { StyleValue } from '#/framework/theme/style';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { panelBaseStyles } from './panel-base-styles';

export interface PanelProps extends ComponentProps {
  title?: Verbiage | (() => Verbiage);
  /** Whether the waiting cover may show at all. */
  showSpinner: boolean;
}

export interface PanelTitleArgs<Title = ReactNode> {
  title?: Title;
  textStyle?: StyleValue;
}

export interface PanelContentArgs {
  children?: ReactNode;
  waiting?: boolean;
}

/** The frame of every panel: a title, the content, and a cover while it waits for data or a transition. */
export const PanelBase = componentFactory(
  'PanelBase',
  ({ Parent }) =>
    class PanelBase extends Parent {
      declare readonly props: PanelProps;
      static defaultProps = { showSpinner: true } satisfies Partial<PanelProps>;
      override styleSheet = panelBaseStyles;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), visit: args.selectors.getCurrentVisit(args.state) };
      }

      shouldShowWaitingSpinner(): boolean {
        return this.isWaiting('data', 'transition');
      }

      /** Resolves the title and draws it, unless it is empty. */
      _renderTitle({ title, ...args }: PanelTitleArgs<PanelProps['title']> = {}): ReactNode {
        const resolved = this.formatVerbiageProp(typeof title === 'function' ? title.call(this) : title);
        const isEmpty = typeof resolved === 'string' ? resolved.trim() === '' : !resolved;
        return isEmpty ? null : this.renderTitle({ ...args, title: resolved });
      }

      renderTitle({ title, textStyle }: PanelTitleArgs): ReactNode {
        return (
          <AdvancedText role="heading" style={this.style('titleText', textStyle)}>
            {title}
          </AdvancedText>
        );
      }

      renderLoadingSpinner(): ReactNode {
        return (
          <View style={this.style('loadingSpinnerContainer')} testID="panelSpinner">
            <LoadingSpinner size="large" />
          </View>
        );
      }

      _renderContent(args: PanelContentArgs): ReactNode {
        return this.renderContent(args);
      }

      renderContent({ children, waiting }: PanelContentArgs): ReactNode {
        return (
          <>
            {this._renderTitle({ title: this.props.title })}
            {children}
            {waiting && this.props.showSpinner ? this.renderLoadingSpinner() : null}
          </>
        );
      }

      override render(children?: ReactNode): ReactNode {
        return (
          <View style={this.style('container', this.props.style)} testID={this.props.testID}>
            {this._renderContent({ children: this.getChildren(children), waiting: this.shouldShowWaitingSpinner() })}
          </View>
        );
      }
    },
);
