import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';

const sectionHeadingStyles = ombrixStyleFactory((theme) => ({
  heading: {
    ...theme.FONT_SEMIBOLD,
    fontSize: theme.FONT_SIZE_SMALL,
    color: theme.MAIN_COLOR,
    paddingTop: 1.25 * theme.DEFAULT_PADDING,
    paddingHorizontal: theme.DEFAULT_PADDING,
    paddingBottom: theme.DEFAULT_PADDING / 2,
  },
}));

/** Parts a panel of the account area. */
export const SectionHeading = componentFactory(
  'SectionHeading',
  ({ Parent }) =>
    class SectionHeading extends Parent {
      declare readonly props: ComponentProps;
      override styleSheet = sectionHeadingStyles;

      override render(): ReactNode {
        return (
          <AdvancedText role="heading" style={this.style('heading', this.props.style)}>
            {this.props.children}
          </AdvancedText>
        );
      }
    },
);
