import { Text, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import { glyphMap, glyphStyleMap, ICON_FONT_FAMILY } from '#/core/icons/glyph-maps';
import { type IconName, isIconName } from '#/core/icons/icon-map';
import type { StyleValue } from '#/framework/theme/style';
import { iconStyles } from './icon-styles';

export interface IconProps extends BaseProps {
  /** A glyph's name, or several as in "close|cancel", of which the first known one is drawn. */
  icon: IconName | `${IconName}|${string}`;
  /** The font size; it wins over the style's. */
  size?: number;
  containerStyle?: StyleValue;
  /** For an icon that means something on its own; without it screen readers skip the icon. */
  accessibilityLabel?: string;
}

/** One glyph of the icon font, in the colour and size of its `style`. An unknown name draws nothing. */
export const Icon = componentFactory(
  'Icon',
  ({ Parent }) =>
    class Icon extends Parent {
      declare readonly props: IconProps;
      override styleSheet = iconStyles;

      override render() {
        const { icon, size, style, containerStyle, accessibilityLabel, testID } = this.props;
        // Names also come from practices' records, where they may be missing or unknown.
        const name = String(icon).split('|').find(isIconName);
        if (!name) return null;

        const glyphStyle = this.style('icon', style, size ? { fontSize: size } : null, 'glyph');
        const correction = glyphStyleMap[ICON_FONT_FAMILY][name]?.({ style: glyphStyle });
        const meaning = accessibilityLabel
          ? ({ accessible: true, role: 'img', 'aria-label': accessibilityLabel } as const)
          : { 'aria-hidden': true };

        return (
          <View style={this.style('container', containerStyle)} testID={testID} {...meaning}>
            <Text style={[glyphStyle, correction]} allowFontScaling={false}>
              {glyphMap[ICON_FONT_FAMILY][name]}
            </Text>
          </View>
        );
      }
    },
);
