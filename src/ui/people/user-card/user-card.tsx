import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { isDependentUser, isPatientUser } from '#/core/domain/roles';
import { UserAvatar } from '#/ui/people/user-avatar/user-avatar';
import type { IconProps } from '#/ui/toolkit/pictures/icon/icon';
import { type CardUser, UserCardBase, type UserCardBaseProps } from './user-card-base';
import { userCardStyles } from './user-card-styles';

export interface UserCardProps extends UserCardBaseProps {
  user?: CardUser;
  /** Says "Patient" or "Provider" above the picture. */
  showTitle?: boolean;
  /** The avatar's badge, in place of the one that marks a dependent. */
  avatarIcon?: IconProps['icon'];
}

/** One person, centred: picture, name and a few details. */
export const UserCard = componentFactory(
  'UserCard',
  ({ Parent }) =>
    class UserCard extends Parent {
      declare readonly props: UserCardProps;
      static defaultProps = {
        size: 'medium',
        hiddenFields: ['insurance', 'email', 'phone'],
      } satisfies Partial<UserCardProps>;
      override styleSheet = userCardStyles;

      override render(): ReactNode {
        const { user, size, showTitle, avatarIcon, avatarContainerStyle, style, testID } = this.props;
        const isPatient = isPatientUser(user);
        return (
          <View style={this.style('container', style)} testID={testID}>
            {showTitle &&
              this.renderLine(this.langTerm(isPatient ? 'patient' : 'provider', '{^term}'), this.sizedStyle('title'))}
            <View style={this.sizedStyle('avatarContainer', avatarContainerStyle)}>
              <UserAvatar
                user={user}
                size={size}
                icon={avatarIcon ?? (isDependentUser(user) ? 'multiple-users' : null)}
              />
            </View>
            {this.renderLines(user, isPatient ? this.renderPatientInfo(user) : this.renderProviderInfo(user))}
          </View>
        );
      }
    },
  UserCardBase,
);
