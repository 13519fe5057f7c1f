import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { Style, StyleValue } from '#/framework/theme/style';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { Icon, type IconProps } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText, type AdvancedTextProps } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { type HeaderLine, type HeaderText, toHeaderLines } from './header-lines';
import { pageHeaderStyles } from './page-header-styles';

export type PageTitle = HeaderText | (() => HeaderText);
/** A function draws the description itself. */
export type PageDescription = HeaderText | ((header: object, style: Style, textProps?: AdvancedTextProps) => ReactNode);

export interface PageHeaderProps extends ComponentProps {
  pageTitle?: PageTitle;
  /** Each line gets a full stop where it lacks one. */
  pageDescription?: PageDescription;
  /** Shown when there are no children. */
  pageIcon?: IconProps['icon'] | null;
  pageHeaderStyle?: StyleValue;
  pageTitleStyle?: StyleValue;
  pageDescriptionStyle?: StyleValue;
  pageIconStyle?: StyleValue;
  pageTitleProps?: AdvancedTextProps;
  pageDescriptionProps?: AdvancedTextProps;
}

/** The block at the top of a page or modal: an icon, title lines and description lines. */
export const PageHeader = componentFactory(
  'PageHeader',
  ({ Parent }) =>
    class PageHeader extends Parent {
      declare readonly props: PageHeaderProps;
      static defaultProps = {
        layoutContext: { mobile: 'pageHeader', modal: false },
      } satisfies Partial<PageHeaderProps>;
      override styleSheet = pageHeaderStyles;

      getTextFromProp(value: PageTitle, unchanged = false): HeaderLine[] {
        return toHeaderLines(typeof value === 'function' ? value.call(this) : value, unchanged);
      }

      renderText(value: PageTitle, style: Style, textProps?: AdvancedTextProps, unchanged = false): ReactNode {
        return this.getTextFromProp(value, unchanged).map((line, index) => (
          <AdvancedText
            key={index}
            layoutContext={line.layoutContext}
            {...textProps}
            style={this.style(
              style,
              index > 0 && { paddingTop: 0 },
              typeof line.textStyle === 'function' ? line.textStyle(line, index) : line.textStyle,
              textProps?.style,
            )}
          >
            {line.text}
          </AdvancedText>
        ));
      }

      renderPageTitleText(style: Style, title: PageTitle, textProps?: AdvancedTextProps): ReactNode {
        // Where a header bar names the page, this names a part of it.
        const headingLevel = this.getParentPage()?.hasHeaderBar?.() === false ? 1 : 2;
        return this.renderText(title, style, { role: 'heading', headingLevel, ...textProps }, true);
      }

      renderPageDescriptionText(style: Style, description: PageDescription, textProps?: AdvancedTextProps): ReactNode {
        if (typeof description !== 'function') return this.renderText(description, style, textProps);
        const content = description.call(this, this, style, textProps);
        // A phone cannot draw a text outside a text view.
        return typeof content === 'string' ? this.renderText(content, style, textProps, true) : content;
      }

      renderPageHeader(children?: ReactNode): ReactNode {
        const { props } = this;
        const icon = props.pageIcon && (
          <Icon icon={props.pageIcon} style={this.style('pageHeaderIcon', props.pageIconStyle)} />
        );
        return (
          <ContainerView style={this.style('pageHeader', props.pageHeaderStyle, props.style)} testID={props.testID}>
            {this.getChildren(children, true).length > 0 ? this.getChildren(children) : icon}
            {this.renderPageTitleText(
              this.style('pageTitleText', props.pageTitleStyle),
              props.pageTitle,
              props.pageTitleProps,
            )}
            {this.renderPageDescriptionText(
              this.style('pageDescriptionText', props.pageDescriptionStyle),
              props.pageDescription,
              props.pageDescriptionProps,
            )}
          </ContainerView>
        );
      }

      override render(children?: ReactNode): ReactNode {
        return this.renderPageHeader(children);
      }
    },
);
