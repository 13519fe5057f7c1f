import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { formatPhoneNumber, toDialAddress, toStoredPhone } from '#/core/domain/contact-details';
import { Link } from '#/ui/toolkit/buttons/link/link';
import { AlertModal } from '#/ui/toolkit/dialogs/alert-modal/alert-modal';
import type { DialogButtons, GenericModalProps } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { insuranceIssueModalStyles } from './insurance-issue-modal-styles';

/** The insurer's answer gives no price, so the patient is sent to the insurer. */
export const InsuranceIssueModal = componentFactory(
  'InsuranceIssueModal',
  ({ Parent }) =>
    class InsuranceIssueModal extends Parent {
      static defaultProps: Partial<GenericModalProps> = {
        title: { term: 'patient_not_enough_insurance_info' },
        message: { term: 'patient_unable_to_calculate_responsibility_price' },
      };
      override styleSheet = insuranceIssueModalStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const patientInsurance = selectors.getUserInsurance(state, selectors.getCurrentVisitPatientID(state));
        return { ...super.resolveState(args), patientInsurance };
      }

      override getButtons(): DialogButtons {
        return super.getButtons({ caption: this.langTerm('continue'), testID: 'insuranceIssueModalCancel' });
      }

      override getContent(): ReactNode {
        const insurance = this.getState('patientInsurance');
        const insurer = insurance?.trading_partner_name || this.langTerm('your_insurance_company', '{_term}');
        const phone = toStoredPhone(insurance?.provider_phone);
        return (
          <>
            {this.renderMessage()}
            <AdvancedText style={this.style('contentText', 'contactText')}>
              {this.langTerm('contact_insurer', { insurer })}
            </AdvancedText>
            <View style={this.style('phoneRow')}>
              <Icon icon="phone-ringing" style={this.style('phoneIcon')} />
              <Link
                caption={phone ? formatPhoneNumber(phone) : this.langTerm('number_on_card', '({_term})')}
                disabled={!phone}
                onPress={() => this.openURL(toDialAddress(phone))}
              />
            </View>
          </>
        );
      }
    },
  AlertModal,
);
