import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { StyleValue } from '#/framework/theme/style';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { wrapBareText } from '#/ui/toolkit/text/advanced-text/bare-text';
import { genericSectionStyles } from './generic-section-styles';

export interface GenericSectionProps extends ComponentProps {
  caption: ReactNode | (() => ReactNode);
  /** At the right of the caption. A function's answer is drawn as it comes, anything else as text. */
  altCaption?: ReactNode | (() => ReactNode);
  /** Shows a spinner in place of `altCaption`. */
  waiting?: boolean;
  wrapperStyle?: StyleValue;
  headerStyle?: StyleValue;
  captionTextStyle?: StyleValue;
  altCaptionContainerStyle?: StyleValue;
  altCaptionStyle?: StyleValue;
  childWrapperStyle?: StyleValue;
}

/** A block under a band with its caption. */
export const GenericSection = componentFactory(
  'GenericSection',
  ({ Parent }) =>
    class GenericSection extends Parent {
      declare readonly props: GenericSectionProps;
      override styleSheet = genericSectionStyles;

      renderAltCaption(): ReactNode {
        const { waiting, altCaption, altCaptionStyle } = this.props;
        const style = this.style('headLine', altCaptionStyle);
        if (waiting) return <LoadingSpinner size="small" />;
        if (typeof altCaption === 'function') return wrapBareText(altCaption.call(this), style);
        if (!altCaption && altCaption !== 0) return null;
        return <AdvancedText style={style}>{altCaption}</AdvancedText>;
      }

      override render(children?: ReactNode): ReactNode {
        const { caption, wrapperStyle, headerStyle, captionTextStyle, altCaptionContainerStyle, childWrapperStyle } =
          this.props;
        return (
          <View style={this.style('container', wrapperStyle)} testID={this.props.testID}>
            <View style={this.style('subHeader', headerStyle)}>
              <View style={this.style('headerContainer')}>
                <AdvancedText role="heading" style={this.style('headLine', captionTextStyle)}>
                  {typeof caption === 'function' ? caption.call(this) : caption}
                </AdvancedText>
              </View>
              <View style={this.style('altCaptionContainer', altCaptionContainerStyle)}>{this.renderAltCaption()}</View>
            </View>
            <View style={this.style('childContainer', childWrapperStyle)}>{this.getChildren(children)}</View>
          </View>
        );
      }
    },
);
