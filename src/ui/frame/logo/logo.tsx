import type { ReactNode } from 'react';
import { Image, type ImageSourcePropType, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { settings } from '#/core/config/settings';
import { DEFAULT_LOGO } from '#/core/first-pictures';
import type { StyleValue } from '#/framework/theme/style';
import { toReachableURL } from '#/phone/network/local-origin';
import { logoStyles } from './logo-styles';

export interface LogoProps extends BaseProps {
  source?: ImageSourcePropType;
  uri?: string | null;
  containerStyle?: StyleValue;
  imageStyle?: StyleValue;
}

/** The given picture, else the practice's logo, else the packaged one. */
export const Logo = componentFactory(
  'Logo',
  ({ Parent }) =>
    class Logo extends Parent {
      declare readonly props: LogoProps;
      override styleSheet = logoStyles;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), practiceName: args.selectors.getCurrentPractice(args.state)?.name };
      }

      getLogo(): ImageSourcePropType {
        const uri = this.props.uri || this.styleProp('LOGO');
        return this.props.source ?? (uri ? { uri: toReachableURL(uri) } : DEFAULT_LOGO);
      }

      override render(): ReactNode {
        const { containerStyle, imageStyle, testID = 'logo' } = this.props;
        return (
          <View style={this.style('container', containerStyle)}>
            <Image
              accessible
              aria-label={this.getState('practiceName') || settings.productName}
              source={this.getLogo()}
              resizeMode="contain"
              style={this.style('image', imageStyle)}
              testID={testID}
            />
          </View>
        );
      }
    },
);
