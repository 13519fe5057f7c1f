import type { ReactNode } from 'react';
import { defaultKeyNameTranslator } from '#/api/translators/key-names';
import type { ResolveArgs } from '#/component/store-binding';
import { formatBirthDate } from '#/core/domain/age';
import { isVisitPendingSubmission } from '#/core/domain/visit-states';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import { escapeValidatorValue } from '#/core/validation/specification';
import { findDependentToComplete } from '#/features/enrollment/scheduled-visit-rules';
import { write } from '#/store/write';
import { AddressField } from '#/ui/fields/address/address-field';
import { CheckBoxField } from '#/ui/fields/check-box/check-box-field';
import { DateField } from '#/ui/fields/date/date-field';
import { Form } from '#/ui/fields/form/form';
import { GenderField } from '#/ui/fields/gender/gender-field';
import { TextField } from '#/ui/fields/text/text-field';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { loadAccount } from '#/ui/people/own-account';
import { asNewPerson, isSamePerson } from '#/ui/people/same-person';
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
  {
    navigation: {
      addDependent: entry,
      addDependentMyAccount: entry,
      updateDependent: entry,
    },
  },
  ({ Parent }) =>
    class AddDependentPage extends Parent {
      /** Whom an earlier press has added, when only what follows has failed. */
      private added?: { id: ID; details: DependentDetails };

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
          }),
          guarantor,
          address: selectors.getUserAddress(state, guarantor),
          isSaving: selectors.isBeingWritten(state, DEPENDENTS),
        };
      }

      async actFor(userID: ID): Promise<void> {
        // The guarantor may have chosen another patient by now.
        if (this.hasBeenLeft()) return;
        this.leaveRequest();
        const { actions, dispatch } = this.getStore();
        await dispatch(actions.updateSessionCurrentUserID(userID));
      }

      /** Only whoever edits the patient of a request goes on to give it to the new child. */
      private leaveRequest(): void {
        const navigation = this.getNavigationService();
        const { flow, page } = navigation.getLastRoute({});
        if (flow === 'editVisit' && page === 'ChoosePatientPage') return;
        const { actions, dispatch, selectors, getState } = this.getStore();
        if (!isVisitPendingSubmission(selectors.getCurrentVisit(getState()))) return;
        navigation.forgetVisitPages();
        void dispatch(actions.resetSessionVisit());
      }

      /** The child that this form is about, once it is known that there is one. */
      private async findChildID(details: DependentDetails): Promise<ID | undefined> {
        const { added } = this;
        const { dependent } = this.getState();
        if (dependent || !added) return dependent?.id;
        return (await isSamePerson(this, toPerson(added.details), toPerson(details))) ? added.id : undefined;
      }

      async saveDependentAction(details: DependentDetails): Promise<void> {
        const { getState, selectors, multiDispatchUpdate } = this.getStore();
        const { guarantor } = this.getState();
        const getDependents = () => selectors.getDependents(getState(), guarantor);
        const knownID = await this.findChildID(details);
        const childID = await write<ID | undefined, DependentDetails>(this, {
          subject: DEPENDENTS,
          item: {
            ...asNewPerson(toPerson(details)),
            isSame: (earlier, isSameForm) =>
              knownID ? isSameForm : isSamePerson(this, toPerson(earlier), toPerson(details)),
          },
          wish: details,
          former: getDependents(),
          // The other parent may have added the child a moment ago.
          check: async () => {
            if (knownID) return undefined;
            await loadAccount(this);
            return getDependents().find((child) => isDescribedBy(child, details))?.id;
          },
          send: async (foundID = knownID) => {
            if (foundID) {
              const user = selectors.getStoredUser(getState(), foundID);
              const userData = defaultKeyNameTranslator({ ...details });
              await multiDispatchUpdate({ data: await this.ombrixAPI('updateUser', { user, userData }) });
              return foundID;
            }
            const request = { userID: guarantor?.id, address: details.address, dependent: details };
            const { data, dependent_id } = await this.ombrixAPI('createUser', request);
            await multiDispatchUpdate({ data });
            return dependent_id;
          },
          find: async ({ wishes, isNew }) => {
            await loadAccount(this);
            const isAskedFor = (child: UserRecord) => isNew(child) && wishes.some((wish) => isDescribedBy(child, wish));
            return knownID ?? getDependents().find(isAskedFor)?.id;
          },
        });
        if (!childID) return;
        this.added = { id: childID, details };
        await this.actFor(childID);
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
          <Form ref={this.setFormReference} disabled={this.isWaiting('transition')}>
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
