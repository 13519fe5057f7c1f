import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { CardDetails } from '#/api/payments/payment-processor-api-engine';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { purgeCCInfoFromMemory } from '#/core/domain/payment-cards';
import type { ID } from '#/core/records/id';
import type { PaymentCard, UserRecord } from '#/core/records/user';
import { escapeValidatorValue } from '#/core/validation/specification';
import { CheckBoxField } from '#/ui/fields/check-box/check-box-field';
import { Form } from '#/ui/fields/form/form';
import { CardExpiryDateField } from '#/ui/fields/payment-card/card-expiry-date-field';
import { CardNumberField } from '#/ui/fields/payment-card/card-number-field';
import { CardSecurityCodeField } from '#/ui/fields/payment-card/card-security-code-field';
import { CCSymbol } from '#/ui/fields/payment-card/cc-symbol';
import { TextField } from '#/ui/fields/text/text-field';
import { SettledCard } from '#/ui/people/settled-card/settled-card';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { type CardForm, toCardDetail } from './card-detail';
import { CardSavingLayer } from './card-saving-layer';
import { creditCardPanelStyles } from './credit-card-panel-styles';

interface CreditCardPanelProps extends ComponentProps {
  /** Whose card it is; the current user's unless given. */
  userID?: ID | null;
  /** After a card, or the choice of the guarantor's, was saved. */
  onSave?(): unknown;
  /** Given where the card on file is enough to go on with. */
  onContinue?(): unknown;
}

/** Shows a patient's payment card, and takes a new one or, for a dependent, the guarantor's. */
export const CreditCardPanel = componentFactory(
  'CreditCardPanel',
  ({ Parent }) =>
    class CreditCardPanel extends Parent {
      declare readonly props: CreditCardPanelProps;
      override styleSheet = creditCardPanelStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const { userID } = this.props;
        const user = userID ? selectors.getStoredUser(state, userID) : selectors.getCurrentUser(state);
        const useGuarantorCard = args.initial && selectors.isUserUsingGuarantorCard(state, user);
        return {
          ...super.resolveState(args),
          ...this.getState({ useGuarantorCard, updateBilling: false }),
          user,
          card: selectors.getUserCreditCardInfo(state, user),
        };
      }

      isSummaryView(): boolean {
        const { card, updateBilling } = this.getState();
        return Boolean(card) && !updateBilling;
      }

      private async payWithGuarantorCard({ id, card }: UserRecord): Promise<void> {
        await this.runTransitionAction('saveCreditCardPreference', id, 'guardian');
        // Last, so that a failure on the way never leaves the patient without a card.
        if (card?.id) await this.runTransitionAction('deleteCreditCard', id, card.id);
      }

      private async saveCard(user: UserRecord, detail: CardDetails, forFamily: boolean): Promise<void> {
        const { guarantor } = this.getState();
        if (forFamily && guarantor) {
          await this.runTransitionAction('saveCreditCard', guarantor, detail);
          // At once: should a later step fail, the next try needs no card typed again.
          this.setState({ useGuarantorCard: true });
          await this.payWithGuarantorCard(user);
          return;
        }
        await this.runTransitionAction('saveCreditCard', user, detail);
        if (user.is_dependent) await this.runTransitionAction('saveCreditCardPreference', user.id, 'none');
      }

      async saveCreditCard(): Promise<void> {
        const { user } = this.getState();
        const form = await this.getFormData<CardForm>();
        if (!user) return;
        const detail = toCardDetail(form);
        // A card that is stored halfway must not put the summary in the form's place.
        this.setState({ updateBilling: true });
        try {
          await this.saveCard(user, detail, Boolean(form.useFamilyMemberCC));
        } finally {
          purgeCCInfoFromMemory(form, detail);
          if (this.getReference('form')) this.setFormData({ number: null, expiryDate: null, cvc: null });
        }
        await this.finishSaving();
      }

      async saveCreditCardPreference(): Promise<void> {
        const { user } = this.getState();
        if (!user) return;
        await this.payWithGuarantorCard(user);
        await this.finishSaving();
      }

      private async finishSaving(): Promise<void> {
        // Without an answer, what was stored above stands.
        await this.loadFamily().catch(() => {});
        await this.callProvidedCallback('onSave');
        this.setState({ updateBilling: false });
      }

      updateConfirmation(): void {
        this.showConfirmModal({
          title: this.langTerm('please_confirm'),
          message: this.langTerm('update_card_confirmation'),
          onConfirm: () => this.setState({ updateBilling: true }),
        });
      }

      onCCChange(useGuarantorCard: unknown): void {
        this.setState({ useGuarantorCard: useGuarantorCard === true });
      }

      renderSummaryCardDetail({ last4 = '', kind }: PaymentCard): ReactNode {
        return (
          <View style={this.style('summary')}>
            <View style={this.style('number')}>
              <TextField
                disabled
                caption={this.langTerm('card_number')}
                value={`xxxx xxxx xxxx ${last4}`}
                testID="cardOnFile"
              />
            </View>
            <CCSymbol ccType={kind} />
          </View>
        );
      }

      private renderCardFields(): ReactNode {
        const { user, guarantor } = this.getState();
        return (
          <>
            <TextField
              field="cardHolder"
              name="cc-name"
              testID="cardHolderName"
              caption={this.langTerm('name_on_card')}
              defaultValue={user?.full_name}
              autoCapitalize="words"
              validate="required"
            />
            <CardNumberField field="number" testID="ccNumber" caption={this.langTerm('card_number')} />
            <CardExpiryDateField
              field="expiryDate"
              testID="expiryDate"
              caption={this.langTerm('expiration_date')}
              validate={`required(message:${escapeValidatorValue(this.langTerm('expiration_date_required'))})`}
            />
            <CardSecurityCodeField
              field="cvc"
              testID="cvcField"
              caption={this.langTerm('security_code')}
              validate="required"
            />
            {user?.is_dependent && !guarantor?.card && (
              <CheckBoxField
                field="useFamilyMemberCC"
                testID="saveCardForFamily"
                caption={this.langTerm('save_this_card_for_other_family_member')}
              />
            )}
          </>
        );
      }

      renderCollectCardDetail(): ReactNode {
        const { user, guarantor, useGuarantorCard } = this.getState();
        const last4 = guarantor?.card?.last4 ?? '';
        return (
          <>
            {user?.is_dependent && guarantor?.card && (
              <CheckBoxField
                skipFormRegistration
                testID="useGuarantorCard"
                caption={this.langTerm('use_credit_card_ending', { last4 })}
                value={useGuarantorCard}
                wrapperStyle={this.style('guarantorCard')}
                onChange={this.onCCChange}
              />
            )}
            {!useGuarantorCard && <Form ref={this.setFormReference}>{this.renderCardFields()}</Form>}
          </>
        );
      }

      renderNavigationButtons(): ReactNode {
        const { onContinue } = this.props;
        const { useGuarantorCard, cardChange } = this.getState();
        if (this.isSummaryView()) {
          return (
            <NavigationButtons vertical>
              {onContinue && (
                <Button caption={this.langTerm('continue')} testID="keepCreditCard" onPress={onContinue} />
              )}
              <Button
                theme={onContinue && 'white'}
                caption={this.langTerm('update_billing_information')}
                eventID="updateBillingInformation"
                testID="updateBillingInformation"
                disabled={cardChange?.isUnderWay}
                onPress={this.updateConfirmation}
              />
            </NavigationButtons>
          );
        }
        const isBusy = cardChange?.isUnderWay || this.isWaiting('data', 'transition');
        return (
          <NavigationButtons vertical>
            <Button
              caption={this.langTerm('continue')}
              eventID={useGuarantorCard ? 'saveCreditCardPreference' : 'saveCreditCard'}
              testID="saveCreditCard"
              disabled={isBusy}
              waiting={isBusy}
              onPress={useGuarantorCard ? this.saveCreditCardPreference : this.saveCreditCard}
            />
          </NavigationButtons>
        );
      }

      override render(): ReactNode {
        const { card } = this.getState();
        return (
          <>
            <View style={this.style('content')}>
              {card && this.isSummaryView() ? (
                <SettledCard>{this.renderSummaryCardDetail(card)}</SettledCard>
              ) : (
                this.renderCollectCardDetail()
              )}
            </View>
            {this.renderNavigationButtons()}
          </>
        );
      }
    },
  CardSavingLayer,
);
