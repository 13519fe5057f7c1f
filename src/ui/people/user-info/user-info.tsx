import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import { isPatientUser } from '#/core/domain/roles';
import type { PracticeRecord } from '#/core/records/practice';
import type { UserRecord } from '#/core/records/user';
import { UserAvatar } from '#/ui/people/user-avatar/user-avatar';
import { Link } from '#/ui/toolkit/buttons/link/link';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { NAME_LINES } from '#/ui/toolkit/text/advanced-text/name-lines';
import { userInfoStyles } from './user-info-styles';

export interface UserInfoProps extends BaseProps {
  user?: UserRecord;
  practice?: PracticeRecord;
  /** The practice has family accounts. */
  multipleUsers?: boolean;
  disabled?: boolean;
  onChangeUser?: () => unknown;
  onUpdateAvatar?: () => unknown;
}

/** Who is signed in: picture and name, with a patient's way to a family member or a staff member's practice. */
export const UserInfo = componentFactory(
  'UserInfo',
  ({ Parent }) =>
    class UserInfo extends Parent {
      declare readonly props: UserInfoProps;
      override styleSheet = userInfoStyles;

      renderDetail(): ReactNode {
        const { user, practice, multipleUsers, disabled, onChangeUser } = this.props;
        if (!isPatientUser(user)) return <AdvancedText style={this.style('detail')}>{practice?.name}</AdvancedText>;
        if (!multipleUsers || disabled || !onChangeUser) return null;
        return (
          <Link
            eventID="switchPatient"
            testID="switchPatient"
            caption={this.langTerm('switch_patient')}
            textStyle={this.style('detail', 'linkText')}
            onPress={() => onChangeUser()}
          />
        );
      }

      override render(): ReactNode {
        const { user, disabled, style, onChangeUser, onUpdateAvatar } = this.props;
        return (
          <View style={this.style('container', style)}>
            <UserAvatar
              user={user}
              size="small"
              disabled={disabled}
              icon={disabled || !onUpdateAvatar ? undefined : 'edit'}
              onPress={onChangeUser}
              onIconPress={onUpdateAvatar}
            />
            <View style={this.style('details')}>
              <AdvancedText numberOfLines={NAME_LINES} style={this.style('name')}>
                {user?.full_name || this.langTerm('no_name')}
              </AdvancedText>
              {this.renderDetail()}
            </View>
          </View>
        );
      }
    },
);
