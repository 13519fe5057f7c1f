import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { isDependentUser } from '#/core/domain/roles';
import { UserAvatar } from '#/ui/people/user-avatar/user-avatar';
import { type CardUser, UserCardBase, type UserCardBaseProps } from '#/ui/people/user-card/user-card-base';
import { selectableUserCardStyles } from './selectable-user-card-styles';

export interface SelectableUserCardProps extends UserCardBaseProps {
  provider?: CardUser;
  /** Shown when there is no provider. */
  patient?: CardUser;
}

/** The content of a `UserCard` as a row, with the picture on the left. */
export const SelectableUserCard = componentFactory(
  'SelectableUserCard',
  ({ Parent }) =>
    class SelectableUserCard extends Parent {
      declare readonly props: SelectableUserCardProps;
      static defaultProps = { size: 'small', hiddenFields: [] } satisfies Partial<SelectableUserCardProps>;
      override styleSheet = selectableUserCardStyles;

      override render(): ReactNode {
        const { provider, patient, size, avatarContainerStyle, style, testID } = this.props;
        const user = provider ?? patient;
        return (
          <View style={this.style('container', style)} testID={testID}>
            <View style={this.sizedStyle('avatarContainer', avatarContainerStyle)}>
              <UserAvatar user={user} size={size} icon={isDependentUser(user) ? 'multiple-users' : null} />
            </View>
            <View style={this.style('lines')}>
              {this.renderLines(user, patient ? this.renderPatientInfo(patient) : this.renderProviderInfo(provider))}
            </View>
          </View>
        );
      }
    },
  UserCardBase,
);
