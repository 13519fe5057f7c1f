import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { isDependentUser, isPatientUser } from '#/core/domain/roles';
import { isUserProfileComplete } from '#/core/domain/users';
import type { UserRecord } from '#/core/records/user';
import { noe } from '#/core/utils/records';
import { AddDependentButton } from '#/ui/people/add-dependent-button/add-dependent-button';
import { PersonalInfoForm, type PersonalInfoFormProps } from '#/ui/people/personal-info-form/personal-info-form';
import { UserActions } from '#/ui/people/user-actions';
import { type ButtonDefinitions, ButtonsHelper, type ButtonsHelperProps } from '#/ui/toolkit/buttons/buttons-helper';
import { PanelBase, type PanelProps } from '#/ui/toolkit/layout/panel-base/panel-base';
import { MessageRow } from '#/ui/toolkit/lists/message-row/message-row';
import { personalInfoPanelStyles } from './personal-info-panel-styles';

export interface PersonalInfoPanelProps
  extends PanelProps,
    ButtonsHelperProps,
    Omit<PersonalInfoFormProps, 'children' | 'formRef'> {
  /** Asked by Update: false saves nothing. */
  onUpdate?: (...press: unknown[]) => unknown;
}

/** A person's own information with a button that saves it. */
export const PersonalInfoPanel = componentFactory(
  'PersonalInfoPanel',
  ({ Parent }) =>
    class PersonalInfoPanel extends Parent {
      declare readonly props: PersonalInfoPanelProps;
      override styleSheet = personalInfoPanelStyles;

      override getUser(): UserRecord | undefined {
        return this.props.user;
      }

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const master = selectors.getMasterUser(state);
        return {
          ...super.resolveState(args),
          hasNoDependents: Boolean(master) && selectors.getDependents(state, master).length === 0,
        };
      }

      isPatientProfileIncomplete(user: UserRecord): boolean {
        if (user.profile_valid) return false;
        const address = this.getState('address') ?? user.address;
        if (!isDependentUser(user)) return !isUserProfileComplete(user, address);
        const { first_name, last_name, dob, gender } = user;
        return noe(first_name, last_name, dob, gender, address?.line1, address?.city, address?.state, address?.zip);
      }

      async onUpdate(...press: unknown[]): Promise<false | undefined> {
        const userData = await this.getFormData();
        if ((await this.callProvidedCallback('onUpdate', ...press)) === false) return false;
        await this.updateUser({ userData });
        this.showToastSuccess(this.langTerm('personal_info_updated'));
        return undefined;
      }

      addDependent(): Promise<unknown> {
        return this.navigateTo({ flow: 'addDependentMyAccount' });
      }

      override getButtons(): ButtonDefinitions {
        const isSaving = this.isWaiting('transition');
        return [
          {
            name: 'update',
            eventID: 'savePersonalInfo',
            testID: 'savePersonalInfo',
            caption: this.langTerm('update'),
            disabled: isSaving,
            waiting: isSaving,
            onPress: this.onUpdate,
          },
        ];
      }

      override renderLoadingSpinner(): ReactNode {
        return null;
      }

      override render(): ReactNode {
        const { user, hasNoDependents } = this.getState();
        const { title, showSpinner, buttons, buttonProps, buttonContainerStyle, onUpdate, ...formProps } = this.props;
        if (!user) return super.render();
        if (this.props.viewOnly && isPatientUser(user) && this.isPatientProfileIncomplete(user)) {
          return super.render(
            <MessageRow icon="personal-info" message={this.langTerm('patient_profile_incomplete')} />,
          );
        }
        return super.render(
          <>
            <PersonalInfoForm
              {...formProps}
              key={user.id}
              style={undefined}
              testID={undefined}
              user={user}
              // What is typed while it is being saved would give way to the answer.
              disabled={formProps.disabled || this.isWaiting('transition')}
              formRef={this.setFormReference}
            />
            {hasNoDependents && !this.props.viewOnly && <AddDependentButton user={user} onPress={this.addDependent} />}
            {this._renderButtons()}
          </>,
        );
      }
    },
  { parent: PanelBase, mixins: [UserActions, ButtonsHelper] },
);
