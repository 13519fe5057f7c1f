import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { isDependentUser, isPatientUser } from '#/core/domain/roles';
import type { UserRecord } from '#/core/records/user';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { addDependentButtonStyles } from './add-dependent-button-styles';

export interface AddDependentButtonProps extends ComponentProps {
  user: UserRecord | undefined;
  onPress: () => unknown;
}

/** Shown only to who may add dependents: a patient of their own, in a practice with family accounts. */
export const AddDependentButton = componentFactory(
  'AddDependentButton',
  ({ Parent }) =>
    class AddDependentButton extends Parent {
      declare readonly props: AddDependentButtonProps;
      override styleSheet = addDependentButtonStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          familyAccounts: selectors.getPracticePreferenceValue(state, 'family_accounts', false),
        };
      }

      override render(): ReactNode {
        const { user, onPress } = this.props;
        if (!this.getState('familyAccounts') || !isPatientUser(user) || isDependentUser(user)) return null;
        const [color, ground] = [this.styleProp('ICON_COLOR'), this.styleProp('MAIN_COLOR')];
        return (
          <IconButton
            icon="plus"
            eventID="addDependent"
            testID="addDependent"
            caption={this.langTerm('add_dependent')}
            border={1}
            radius={this.styleProp('RADIUS')}
            activeColor={color}
            inactiveColor={color}
            activeBackgroundColor={ground}
            inactiveBackgroundColor={ground}
            captionColor={ground}
            containerStyle={this.style('container')}
            onPress={onPress}
          />
        );
      }
    },
);
