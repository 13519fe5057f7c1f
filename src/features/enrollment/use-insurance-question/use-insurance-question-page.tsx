import type { ReactNode } from 'react';
import type { ResolveArgs } from '#/component/store-binding';
import type { InsuranceData } from '#/core/records/insurance';
import { CheckBoxField } from '#/ui/fields/check-box/check-box-field';
import { Form } from '#/ui/fields/form/form';
import { TextField } from '#/ui/fields/text/text-field';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { InsuranceActions } from '#/ui/people/insurance-actions';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';

function insurerTypedByHand(name: string): InsuranceData {
  return {
    no_insurance: false,
    trading_partner_id: null,
    trading_partner_handle: null,
    trading_partner_name: name,
    trading_partner_label: name,
  };
}

/** Asks for no more than the insurer's name, or for the word that there is none. Only a link leads here. */
export const UseInsuranceQuestionPage = pageFactory(
  'UseInsuranceQuestionPage',
  {
    mixins: [InsuranceActions],
    navigation: { enrollment: { area: 'nli', title: { term: 'welcome' }, next: { flow: 'patientHome' } } },
  },
  ({ Parent }) =>
    class UseInsuranceQuestionPage extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const currentUser = selectors.getCurrentUser(state);
        return {
          ...super.resolveState(args),
          ...this.getState({ declinesInsurance: false }),
          currentUser,
          currentPractice: selectors.getCurrentPractice(state),
          healthRecord: selectors.getUserHealthRecord(state, currentUser),
        };
      }

      onUseInsuranceChange(declines: unknown): void {
        this.setState({ declinesInsurance: Boolean(declines) });
      }

      async onSubmit(): Promise<void> {
        const { currentUser, currentPractice, healthRecord, declinesInsurance } = this.getState();
        const insuranceData = declinesInsurance
          ? { no_insurance: true }
          : insurerTypedByHand((await this.getFormData<{ insurance: string }>()).insurance);
        await this.runTransitionAction('updateInsuranceData', {
          healthRecord,
          insuranceData,
          practiceID: currentPractice?.id,
          userID: currentUser?.id,
        });
        await this.navigateNext();
      }

      override render(): ReactNode {
        const { currentUser, declinesInsurance } = this.getState();
        const firstName = currentUser?.first_name ?? '';
        const header = this.getPageHeaderProps({
          pageTitle: this.langTerm('enter_names_insurance_information', { firstName }),
          pageDescription: this.langTerm('we_understand_every_policy_different'),
        });
        const isWaiting = this.isWaiting('data', 'transition');
        return super.render(
          <ContainerView layoutContext="main">
            <PageHeader {...header} />
            <Form ref={this.setFormReference}>
              <TextField
                field="insurance"
                caption={this.langTerm('insurance_company_information')}
                validate="required"
                disabled={declinesInsurance}
              />
              <CheckBoxField
                field="no_insurance"
                caption={this.langTerm('no_insurance_for_name', { firstName })}
                onChange={this.onUseInsuranceChange}
              />
            </Form>
            <NavigationButtons vertical>
              <Button
                caption={this.langTerm(isWaiting ? 'submitting' : 'continue')}
                disabled={isWaiting}
                waiting={isWaiting}
                onPress={this.onSubmit}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
);
