import type { ReactNode } from 'react';
import type { ResolveArgs } from '#/component/store-binding';
import type { ID } from '#/core/records/id';
import { AddressField } from '#/ui/fields/address/address-field';
import type { AddressValue } from '#/ui/fields/address/address-parts';
import { Form } from '#/ui/fields/form/form';
import { PhoneField } from '#/ui/fields/phone/phone-field';
import { SelectBoxField } from '#/ui/fields/select-box/select-box-field';
import { TextField } from '#/ui/fields/text/text-field';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';
import { PRACTICE_KINDS } from './practice-kinds';

type PracticeDetails = { name: string; phone: string; kind: string; address: AddressValue };

const account = {
  area: 'account',
  title: { term: 'practice' },
  sideMenuItem: ({ isPatient, isFlow }) => !isPatient && !isFlow('enrollment') && { order: 60, icon: 'practice' },
  openTo: 'staff',
  next: { flow: 'providerHome', page: 'WaitingRoomPage', reset: true },
} satisfies PageEntry;

const onboarding = {
  area: 'practiceInfoOnboarding',
  step: { caption: 'personal_and_practice_information' },
  next: { page: 'OnboardCompletedPage', reset: true },
  shouldMount: ({ direction, state, selectors }) => {
    if (direction === 'back') return true;
    const user = selectors.getCurrentUser(state);
    return user !== undefined && !user.profile_valid_at && user.id === selectors.getCurrentPractice(state)?.owner_id;
  },
} satisfies PageEntry;

/** The owner reviews and changes the practice's name, telephone number, type and address. */
export const PracticeInfoPage = pageFactory(
  'PracticeInfoPage',
  { navigation: { account, onboarding } },
  ({ Parent }) =>
    class PracticeInfoPage extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const practice = selectors.getCurrentPractice(state);
        return {
          ...super.resolveState(args),
          practice,
          practiceID: selectors.getCurrentPracticeID(state),
          address: selectors.getModelAddress(state, practice),
        };
      }

      override onFormReferenceSet(): void {
        this.saveInitialFormData();
      }

      async updatePracticeAction(practiceID: ID | null, practice: PracticeDetails): Promise<void> {
        // The route saves an address by its id, which the field drops when it is cleared.
        // A first address has none: it goes inside the practice, and comes back so.
        const address = { ...practice.address, id: this.getState('address')?.id };
        const saved = await this.ombrixAPI('updatePractice', { practiceID, practice, address });
        await this.getStore().multiDispatchUpdate({
          data: { practices: [saved.practice], addresses: [saved.address?.address] },
        });
      }

      async updateInformation(): Promise<void> {
        const details = await this.getFormData<PracticeDetails>();
        if (this.hasFormDataChanged(details)) {
          // A save that fails halfway leaves the server with neither the old values nor the new.
          this.initialFormData = undefined;
          await this.runTransitionAction('updatePractice', this.getState('practiceID'), details);
          this.initialFormData = details;
        }
        await this.navigateNext();
      }

      private getSaveCaption(isWaiting: boolean): string {
        if (this.isCurrentFlow('account')) return this.langTerm(isWaiting ? 'updating' : 'update_information');
        return this.langTerm(isWaiting ? 'saving' : 'continue');
      }

      override render(): ReactNode {
        const { practice, address } = this.getState();
        const isWaiting = this.isWaiting('data', 'transition');
        const header = this.getPageHeaderProps({
          pageIcon: 'hospital',
          pageTitle: this.langTerm('practice_information'),
          pageDescription: this.langTerm('practice_information_review'),
        });
        return super.render(
          <ContainerView layoutContext="main">
            <PageHeader {...header} />
            <Form ref={this.setFormReference}>
              <TextField
                field="name"
                name="organization"
                caption={this.langTerm('practice_name')}
                validate="required"
                value={practice?.name}
              />
              <PhoneField
                field="phone"
                caption={this.langTerm('practice_phone')}
                validate="required,phone"
                value={practice?.phone}
              />
              <SelectBoxField
                field="kind"
                caption={this.langTerm('practice_type')}
                validate="required"
                options={PRACTICE_KINDS.map(([value, term]) => ({ value, caption: this.langTerm(term) }))}
                value={practice?.kind}
              />
              <AddressField field="address" caption={this.langTerm('address')} value={address} />
            </Form>
            <NavigationButtons vertical>
              <Button
                caption={this.getSaveCaption(isWaiting)}
                eventID="updatePracticeInfo"
                disabled={isWaiting}
                waiting={isWaiting}
                onPress={this.updateInformation}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
);
