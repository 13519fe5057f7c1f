import { createRef, type ReactNode } from 'react';
import { Animated, Text, type TextProps } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import { getComponentTestID } from '#/core/utils/test-id';
import { prettify } from '#/core/utils/text';
import { cloneComponents } from '#/framework/component/elements';
import { spokenHeadingLevel } from '#/ui/toolkit/buttons/touchable/spoken-state';
import { advancedTextStyles } from './advanced-text-styles';

const TRANSFORMS = new Map<string, (text: string) => string>([
  ['uppercase', (text) => text.toUpperCase()],
  ['lowercase', (text) => text.toLowerCase()],
  ['capitalize', (text) => prettify(text, true)],
]);

export interface AdvancedTextProps extends ComponentProps, Omit<TextProps, keyof ComponentProps> {
  /** "uppercase", "lowercase" or "capitalize" in any letter case, or a function of the text. */
  textTransform?: string | ((text: string) => string);
  /** Of a heading: 1 names the page, 2 a part of it. */
  headingLevel?: number;
  /** Draws an animated text, whose style may hold animated values. */
  enableAnimation?: boolean;
}

/** Every text of the application: the regular font, the theme's text colour and tidy line breaks. */
export const AdvancedText = componentFactory(
  'AdvancedText',
  ({ Parent }) =>
    class AdvancedText extends Parent {
      declare readonly props: AdvancedTextProps;
      override styleSheet = advancedTextStyles;
      private readonly nativeRef = createRef<Text>();

      getNativeRef(): Text | null {
        return this.nativeRef.current;
      }

      getFilteredProps(): TextProps {
        const { textTransform, layoutContext, suppressHighlighting, enableAnimation, headingLevel, ...textProps } =
          this.props;
        const level = textProps.role === 'heading' && spokenHeadingLevel(headingLevel ?? 2);
        return { ...textProps, ...level, testID: getComponentTestID('text', this.props) };
      }

      transformText(text: string): string {
        const { textTransform, numberOfLines } = this.props;
        const transform =
          typeof textTransform === 'string' ? TRANSFORMS.get(textTransform.toLowerCase()) : textTransform;
        return (transform ? transform(text) : text).replace(numberOfLines === 1 ? /[\r\n]+/g : /\r/g, ' ');
      }

      mutateText(child: ReactNode): ReactNode {
        return child && typeof child !== 'object' ? this.transformText(String(child)) : child;
      }

      override render(children?: ReactNode): ReactNode {
        const TextView = this.props.enableAnimation ? Animated.Text : Text;
        return (
          <TextView {...this.getFilteredProps()} ref={this.nativeRef} style={this.style('container', this.props.style)}>
            {cloneComponents(this.getChildren(children), { cloneElement: this.mutateText })}
          </TextView>
        );
      }
    },
);
