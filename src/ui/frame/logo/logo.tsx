import type { ReactNode } from 'react';
import { Image, type ImageSourcePropType, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { settings } from '#/core/config/settings';
import { DEFAULT_LOGO } from '#/core/first-pictures';
import type { PracticeRecord } from '#/core/records/practice';
import type { StyleValue } from '#/framework/theme/style';
import { toReachableURL } from '#/phone/network/local-origin';
import { logoStyles } from './logo-styles';

export interface LogoProps extends BaseProps {
  source?: ImageSourcePropType;
  uri?: string | null;
  /** Unless given, the one that the app works in. */
  practice?: PracticeRecord;
  containerStyle?: StyleValue;
  imageStyle?: StyleValue;
}

/** The logo of another practice, if one is given, else the given picture, else the practice's own. Else the packaged one. */
export const Logo = componentFactory(
  'Logo',
  ({ Parent }) =>
    class Logo extends Parent {
      declare readonly props: LogoProps;
      override styleSheet = logoStyles;

      override resolveState(args: ResolveArgs) {
        const current = args.selectors.getCurrentPractice(args.state);
        const { practice = current } = this.props;
        return { ...super.resolveState(args), practice, isForeign: practice?.id !== current?.id };
      }

      getLogo(): ImageSourcePropType {
        const { practice, isForeign } = this.getState();
        const uri = isForeign ? practice?.branding?.logo : this.props.uri || this.styleProp('LOGO');
        return this.props.source ?? (uri ? { uri: toReachableURL(uri) } : DEFAULT_LOGO);
      }

      override render(): ReactNode {
        const { containerStyle, imageStyle, testID = 'logo' } = this.props;
        return (
          <View style={this.style('container', containerStyle)}>
            <Image
              accessible
              aria-label={this.getState('practice')?.name || settings.productName}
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
