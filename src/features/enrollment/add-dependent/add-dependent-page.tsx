import type { ReactNode } from 'react';
import { defaultKeyNameTranslator } from '#/api/translators/key-names';
import type { ResolveArgs } from '#/component/store-binding';
import { formatBirthDate } from '#/core/domain/age';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import { escapeValidatorValue } from '#/core/validation/specification';
import { findDependentToComplete } from '#/features/enrollment/scheduled-visit-rules';
import { reload } from '#/store/reload';
import { write } from '#/store/write';
import { AddressField } from '#/ui/fields/address/address-field';
import { CheckBoxField } from '#/ui/fields/check-box/check-box-field';
import { DateField } from '#/ui/fields/date/date-field';
import { Form } from '#/ui/fields/form/form';
import { GenderField } from '#/ui/fields/gender/gender-field';
import { TextField } from '#/ui/fields/text/text-field';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { isSamePerson } from '#/ui/people/same-person';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';

/** Side by side, these captions don't fit in every language. */
const ADDRESS_SPANS = { state: 1, zip: 1 };

interface DependentDetails {
  firstName: string;
  middleName?: string | null;
  lastName: string;
  dob: UserRecord['dob'];
  gender: string;
  address?: object | null;
  addressSameAsUser?: boolean;
  acceptTerms: boolean;
}

const DEPENDENTS = 'dependents';

const toPerson = ({ firstName, lastName, dob }: DependentDetails) => ({
  first_name: firstName,
  last_name: lastName,
  dob,
});

const isDescribedBy = (child: UserRecord, { firstName, lastName, dob }: DependentDetails) =>
  child.first_name === firstName && child.last_name === lastName && formatBirthDate(child.dob) === dob;

const entry = {
  area: 'personalInfo',
  title: { term: 'add_dependent' },
  pageType: 'enrollment',
  firstInFlow: true,
  next: { page: 'MFARequestCodePage', reset: true },
} satisfies PageEntry;

/** Adds a dependent, or completes the one to whom a scheduled visit was moved. The session then acts for them. */
export const AddDependentPage = pageFactory(
  'AddDependentPage',
  { navigation: { addDependent: entry, addDependentMyAccount: entry, updateDependent: entry } },
  ({ Parent }) =>
    class AddDependentPage extends Parent {
      /** All that was sent of the child: they may have been added with any of it. */
      private sent: DependentDetails[] = [];

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const guarantor = selectors.getMasterUser(state);
        const dependent = this.isCurrentFlow('updateDependent') ? findDependentToComplete(args) : undefined;
        return {
          ...super.resolveState(args),
          // As found at the opening: once completed, the dependent is found no more.
          ...this.getState({
            sameAddressAsGuarantor: false,
            dependent,
            dependentAddress: selectors.getUserAddress(state, dependent),
            formerDependents: selectors.getDependents(state, guarantor),
          }),
          guarantor,
          address: selectors.getUserAddress(state, guarantor),
          isSaving: selectors.isBeingWritten(state, DEPENDENTS),
        };
      }

      async actFor(userID: ID): Promise<void> {
        // The guarantor may have chosen another patient by now.
        if (this.hasBeenLeft()) return;
        const { actions, dispatch } = this.getStore();
        await dispatch(actions.updateSessionCurrentUserID(userID));
      }

      /** The child that this form is about, once there is one. */
      findChild(): UserRecord | undefined {
        const { dependent, guarantor, formerDependents } = this.getState();
        if (dependent) return dependent;
        const isNew = ({ id }: UserRecord) => !formerDependents.some((former) => former.id === id);
        return this.getStore(({ state, selectors }) => selectors.getDependents(state, guarantor)).find(
          (child) => isNew(child) && this.sent.some((details) => isDescribedBy(child, details)),
        );
      }

      private async isStillTheSame(details: DependentDetails): Promise<boolean> {
        const latest = this.sent.at(-1);
        const isOpen = this.getStore(({ state, selectors }) => selectors.getOpenWrite(state, DEPENDENTS));
        if (!latest || this.getState('dependent') || !(isOpen || this.findChild())) return true;
        return isSamePerson(this, toPerson(latest), toPerson(details));
      }

      async saveDependentAction(details: DependentDetails): Promise<void> {
        const { multiDispatchUpdate } = this.getStore();
        if (!(await this.isStillTheSame(details))) this.sent = [];
        this.sent.push(details);
        const childID = await write<ID | undefined>(this, {
          subject: DEPENDENTS,
          send: async () => {
            const child = this.findChild();
            if (child) {
              const userData = defaultKeyNameTranslator({ ...details });
              await multiDispatchUpdate({ data: await this.ombrixAPI('updateUser', { user: child, userData }) });
              return child.id;
            }
            const request = { userID: this.getState('guarantor')?.id, address: details.address, dependent: details };
            const { data, dependent_id } = await this.ombrixAPI('createUser', request);
            await multiDispatchUpdate({ data });
            return dependent_id;
          },
          find: async () => {
            await reload(this, async () => (await this.ombrixAPI('getUser', {})).data);
            return this.findChild()?.id;
          },
        });
        if (childID) await this.actFor(childID);
      }

      async addDependent(): Promise<void> {
        const values = await this.getFormData<DependentDetails>();
        const { address, sameAddressAsGuarantor } = this.getState();
        await this.runTransitionAction('saveDependent', {
          ...values,
          dob: formatBirthDate(values.dob),
          address: sameAddressAsGuarantor ? address : values.address,
        });
        await this.navigateNext().catch(this.showToastError);
      }

      onSameAddressChange(isSame: unknown): void {
        this.setState({ sameAddressAsGuarantor: Boolean(isSame) });
      }

      renderForm(): ReactNode {
        const { guarantor, dependent, dependentAddress, sameAddressAsGuarantor } = this.getState();
        const tooOld = escapeValidatorValue(this.langTerm('the_dependent_cannot_be_18_years_or_older'));
        const notAgreed = escapeValidatorValue(this.langTerm('you_must_confirm_the_guarantor_agreement'));
        const fullName = guarantor?.full_name || this.langTerm('the_parent_or_guardian');
        return (
          <Form ref={this.setFormReference}>
            <TextField
              field="firstName"
              caption={this.langTerm('first_name')}
              validate="required"
              value={dependent?.first_name}
            />
            <TextField field="middleName" caption={this.langTerm('middle_name')} value={dependent?.middle_name} />
            <TextField
              field="lastName"
              caption={this.langTerm('last_name')}
              validate="required"
              value={dependent?.last_name}
            />
            <DateField
              field="dob"
              caption={this.langTerm('date_of_birth')}
              validate={`required,age(max:17,message:${tooOld})`}
              allowFutureDate={false}
              value={formatBirthDate(dependent?.dob)}
            />
            <GenderField field="gender" caption={this.langTerm('sex')} validate="required" value={dependent?.gender} />
            <CheckBoxField
              field="addressSameAsUser"
              caption={this.langTerm('dependent_address_same_as_mine')}
              onChange={this.onSameAddressChange}
            />
            {!sameAddressAsGuarantor && (
              <AddressField
                field="address"
                caption={this.langTerm('address')}
                value={dependentAddress}
                childColSpans={ADDRESS_SPANS}
              />
            )}
            <CheckBoxField
              field="acceptTerms"
              caption={this.langTerm('i_fullname_as_guarantor_agree_to_acept', { fullName })}
              validate={`required(message:${notAgreed})`}
            />
          </Form>
        );
      }

      override render(): ReactNode {
        const { isSaving } = this.getState();
        return super.render(
          <ContainerView layoutContext="main">
            {this.renderForm()}
            <NavigationButtons vertical>
              <Button
                eventID="addDependent"
                caption={this.langTerm('save')}
                disabled={isSaving}
                waiting={isSaving}
                onPress={this.addDependent}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
);
