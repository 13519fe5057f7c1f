import type { ReactNode } from 'react';
import { Image, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { getUserAvatar } from '#/core/domain/avatars';
import type { UserRecord } from '#/core/records/user';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { isFilled } from '#/core/utils/records';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { VerbiageView } from '#/ui/toolkit/text/verbiage-view/verbiage-view';

export interface UserBioProps extends ComponentProps {
  provider: UserRecord;
}

const PICTURE_SHAPE = 800 / 540;

export const userBioStyles = ombrixStyleFactory((theme) => ({
  BODY_RULES: {
    '*': { color: theme.GREY04_COLOR },
    p: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_MEDIUM },
  },
  container: { overflow: 'hidden' },
  picture: { width: '100%', aspectRatio: PICTURE_SHAPE },
  texts: { padding: theme.DEFAULT_PADDING },
  name: { fontSize: theme.FONT_SIZE_LARGE },
  specialty: { ...theme.FONT_LIGHT },
  line: { fontSize: theme.FONT_SIZE_SMALL, color: theme.GREY04_COLOR },
  heading: { fontSize: theme.FONT_SIZE_MEDIUM, paddingTop: theme.DEFAULT_PADDING },
}));

/** A provider as patients read of them. Nothing shows until the biography is published. */
export const UserBio = componentFactory(
  'UserBio',
  ({ Parent }) =>
    class UserBio extends Parent {
      declare readonly props: UserBioProps;
      override styleSheet = userBioStyles;

      override resolveState(args: ResolveArgs) {
        const { provider } = this.props;
        return { ...super.resolveState(args), address: args.selectors.getUserAddress(args.state, provider) };
      }

      override render(): ReactNode {
        const { provider, style } = this.props;
        const { address } = this.getState();
        if (provider.profile?.published !== true) return null;
        const place = [address?.city, address?.state, address?.zip].filter(isFilled).join(', ');
        return (
          <View style={this.style('container', style)} testID="userBio">
            <Image
              accessible={false}
              resizeMode="cover"
              source={{ uri: getUserAvatar('large', provider) }}
              style={this.style('picture')}
            />
            <View style={this.style('texts')}>
              <AdvancedText role="heading" style={this.style('name')}>
                {provider.full_name}
              </AdvancedText>
              {provider.specialty && <AdvancedText style={this.style('specialty')}>{provider.specialty}</AdvancedText>}
              {[address?.line1, address?.line2, place].filter(isFilled).map((line, index) => (
                <AdvancedText key={index} style={this.style('line')}>
                  {line}
                </AdvancedText>
              ))}
              <AdvancedText role="heading" style={this.style('heading')}>
                {this.langTerm('about_me')}
              </AdvancedText>
              <VerbiageView
                autoHeight
                scrollEnabled={false}
                verbiage={provider.profile.body}
                webviewCSS={this.styleProp('BODY_RULES')}
              />
            </View>
          </View>
        );
      }
    },
);
