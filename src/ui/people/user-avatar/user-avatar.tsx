import type { ReactNode, Ref } from 'react';
import { type GestureResponderEvent, Image, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { doesUserHaveAvatar, getUserAvatar } from '#/core/domain/avatars';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import { getColorNameFromStrings } from '#/core/theme/palette';
import type { Style, StyleValue } from '#/framework/theme/style';
import { toReachableURL } from '#/phone/network/local-origin';
import { getTouchableHostProps, Touchable, type TouchableHostProps } from '#/ui/toolkit/buttons/touchable/touchable';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { Icon, type IconProps } from '#/ui/toolkit/pictures/icon/icon';
import { getIconLabel } from '#/ui/toolkit/pictures/icon/icon-label';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { AvatarUpload } from './avatar-upload';
import { userAvatarStyles } from './user-avatar-styles';

const PICTURE_OF_SIZE = { large: 'medium', medium: 'thumb', small: 'tiny', tiny: 'tiny' } as const;

type AvatarPressHandler = (event: GestureResponderEvent, pictureURL: string | undefined) => unknown;

export interface UserAvatarProps extends BaseProps, TouchableHostProps {
  /** The store's record of this user wins over the one given. */
  user?: Partial<UserRecord> | ID | null;
  size?: keyof typeof PICTURE_OF_SIZE;
  /** A press starts an upload, and the badge says so. */
  allowUpload?: boolean;
  /** Shows the default picture in place of initials. */
  defaultAvatar?: boolean;
  disabled?: boolean;
  /** Draws a white ring. */
  hasBorder?: boolean;
  /** The badge's icon. */
  icon?: IconProps['icon'] | null;
  iconRef?: Ref<View>;
  waiting?: boolean;
  /** For the outermost view; `style` is for the circle's box inside it. */
  wrapperStyle?: StyleValue;
  onPress?: AvatarPressHandler;
  onIconPress?: AvatarPressHandler;
}

/** By code point, so that a letter outside the basic plane isn't cut in half. */
const initialOf = (name: string | null | undefined) => Array.from(name?.trim() ?? '')[0];

/** A user as a circle: their picture, else their initials, else a person icon. */
export const UserAvatar = componentFactory(
  'UserAvatar',
  ({ Parent }) =>
    class UserAvatar extends Parent {
      declare readonly props: UserAvatarProps;
      override styleSheet = userAvatarStyles;

      override resolveState(args: ResolveArgs) {
        const given = this.props.user;
        const user: Partial<UserRecord> | undefined =
          args.selectors.getUser(args.state, given) ?? (typeof given === 'object' && given ? given : undefined);
        return {
          ...super.resolveState(args),
          ...this.getState<{ brokenURL?: string }>({ brokenURL: undefined }),
          user,
        };
      }

      getUserAvatar(user: Partial<UserRecord> | undefined): string | undefined {
        const { size = 'medium', defaultAvatar = false } = this.props;
        const ownPicture = getUserAvatar(PICTURE_OF_SIZE[size], user, false);
        return ownPicture ?? (defaultAvatar ? getUserAvatar('thumb', undefined) : undefined);
      }

      private press(event: GestureResponderEvent, handler: AvatarPressHandler | undefined): void {
        event?.stopPropagation?.();
        if (this.props.allowUpload) this.onAvatarUpload();
        else this.runHandler(() => handler?.(event, this.getUserAvatar(this.getState('user'))));
      }

      private buildStyleFor(part: string, ...extras: StyleValue[]): Style {
        return this.style(this.generateStyleNames(null, part, this.props.size ?? 'small'), extras);
      }

      private getActiveOpacity(): number {
        return this.props.disabled ? 1 : this.styleProp('DEFAULT_ACTIVE_OPACITY');
      }

      renderCircleAndContents(): ReactNode {
        const { user, loadingPicture, brokenURL } = this.getState();
        const url = this.getUserAvatar(user);
        const nameColor = this.styleProp(getColorNameFromStrings(user?.first_name, user?.last_name));
        const ground = user?.first_name || url ? nameColor : this.styleProp('MAIN_COLOR');
        const color = this.styleProp('textColor')(ground);
        const circle = (content: ReactNode, backgroundColor = ground) => (
          <View style={this.style('circle', { backgroundColor })}>{content}</View>
        );

        if (this.props.waiting || loadingPicture) {
          return circle(<LoadingSpinner size="small" color={color} testID="avatarSpinner" />);
        }
        if (url && url !== brokenURL) {
          // Keyed, or the former person's picture would stay until this one has loaded.
          const picture = (
            <Image
              key={url}
              testID="avatarPicture"
              source={{ uri: toReachableURL(url) }}
              style={this.style('picture')}
              onError={this.onPictureError}
            />
          );
          return circle(picture, this.styleProp('IMAGE_BG_COLOR'));
        }
        const [first, last] = [initialOf(user?.first_name), initialOf(user?.last_name)];
        if (!first || !last) {
          return circle(<Icon icon="person-profile" style={this.buildStyleFor('person', { color })} />);
        }
        return circle(
          <AdvancedText aria-hidden allowFontScaling={false} style={this.buildStyleFor('initials', { color })}>
            {(first + last).toUpperCase()}
          </AdvancedText>,
        );
      }

      onPictureError(): void {
        this.setState({ brokenURL: this.getUserAvatar(this.getState('user')) });
      }

      renderIcon(): ReactNode {
        const { allowUpload, disabled, iconRef, onIconPress } = this.props;
        const uploadIcon = doesUserHaveAvatar(this.getState('user')) ? 'edit' : 'upload';
        const icon = allowUpload ? uploadIcon : this.props.icon;
        if (!icon) return null;

        const badge = { ref: iconRef, style: this.buildStyleFor('badge'), testID: `avatarBadge-${icon}` };
        const glyph = <Icon icon={icon} style={this.buildStyleFor('badgeIcon')} />;
        if (allowUpload || !onIconPress) return <View {...badge}>{glyph}</View>;
        return (
          <Touchable
            {...badge}
            aria-label={
              icon === 'edit'
                ? this.langTerm('adjust_your_profile_picture')
                : getIconLabel(this.getCurrentLocale(), icon)
            }
            disabled={disabled}
            activeOpacity={this.getActiveOpacity()}
            onPress={(event) => this.press(event, onIconPress)}
          >
            {glyph}
          </Touchable>
        );
      }

      private getLabel(): string | undefined {
        const user = this.getState('user');
        if (!this.props.allowUpload) return user?.full_name ?? user?.first_name ?? undefined;
        return this.langTerm(doesUserHaveAvatar(user) ? 'adjust_your_profile_picture' : 'add_profile_picture');
      }

      override render(): ReactNode {
        const { allowUpload, disabled, hasBorder, onPress, onIconPress, style, wrapperStyle, testID } = this.props;
        const wrapper = { ...getTouchableHostProps(this.props), style: this.style(wrapperStyle), testID };
        const avatar = (
          <View style={this.buildStyleFor('container', style)}>
            {this.renderCircleAndContents()}
            {hasBorder && <View style={this.buildStyleFor('ring')} />}
            {this.renderIcon()}
          </View>
        );

        // With nothing to do on a press, it leaves the press to the row or button around it.
        if (!allowUpload && !onPress) return <View {...wrapper}>{avatar}</View>;
        const holdsButton = !allowUpload && onIconPress !== undefined;
        return (
          <Touchable
            role={holdsButton ? 'group' : 'button'}
            accessible={!holdsButton}
            aria-label={this.getLabel()}
            {...wrapper}
            disabled={disabled}
            activeOpacity={this.getActiveOpacity()}
            onPress={(event) => this.press(event, onPress)}
          >
            {avatar}
          </Touchable>
        );
      }
    },
  { mixins: [AvatarUpload] },
);
