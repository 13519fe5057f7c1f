import type { ReactNode } from 'react';
import { AddressField } from '#/ui/fields/address/address-field';
import { Form } from '#/ui/fields/form/form';
import { PhoneField } from '#/ui/fields/phone/phone-field';
import { SelectBoxField } from '#/ui/fields/select-box/select-box-field';
import { TextField } from '#/ui/fields/text/text-field';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { PracticeDetails } from '#/ui/people/practice-details';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';
import { PRACTICE_KINDS } from './practice-kinds';

const account = {
  area: 'account',
  title: { term: 'practice' },
  sideMenuItem: ({ isFlow }) => !isFlow('enrollment') && { order: 60, icon: 'practice' },
  openTo: 'owner',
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
  { mixins: [PracticeDetails], navigation: { account, onboarding } },
  ({ Parent }) =>
    class PracticeInfoPage extends Parent {
      async updateInformation(): Promise<void> {
        const values = await this.getFormData();
        await this.saveFormChanges(values, (changes) => this.runTransitionAction('updatePractice', changes));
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
            <Form ref={this.setFormReference} disabled={isWaiting}>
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
