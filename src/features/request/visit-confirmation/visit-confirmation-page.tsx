import { Fragment, type ReactNode } from 'react';
import { View } from 'react-native';
import type { PageName } from '#/component/route-names';
import type { ResolveArgs } from '#/component/store-binding';
import { isVisitPendingSubmission } from '#/core/domain/visit-states';
import { capitalize } from '#/core/utils/text';
import { AbandonRequest } from '#/features/request/abandon-request';
import { InsuranceIssueModal } from '#/features/request/insurance-issue-modal/insurance-issue-modal';
import { VisitPriceRow } from '#/features/request/visit-price-row/visit-price-row';
import type { StyleValue } from '#/framework/theme/style';
import type { PriceFlow } from '#/store/selectors/billing';
import { CheckBoxField } from '#/ui/fields/check-box/check-box-field';
import { Form } from '#/ui/fields/form/form';
import { CCSymbol } from '#/ui/fields/payment-card/cc-symbol';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { FamilyCards } from '#/ui/people/family-cards';
import { InsuranceActions } from '#/ui/people/insurance-actions';
import { PatientRow } from '#/ui/people/patient-row/patient-row';
import { ProviderRow } from '#/ui/people/provider-row/provider-row';
import { SettledCard } from '#/ui/people/settled-card/settled-card';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { DetailsInfoSection } from '#/ui/toolkit/layout/details-info-section/details-info-section';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { VerbiageView } from '#/ui/toolkit/text/verbiage-view/verbiage-view';
import { AttachmentsFragment } from '#/ui/visits/attachments-fragment/attachments-fragment';
import { PharmacyRow } from '#/ui/visits/pharmacy-row/pharmacy-row';
import { describeAnswer, withFormerQuestions } from '#/ui/visits/visit-info-fragment/answered-questions';
import { toInsuranceForm } from '../entry-checks';
import { visitConfirmationNavigation } from './visit-confirmation-navigation';
import { visitConfirmationStyles } from './visit-confirmation-styles';

interface Section {
  caption: string;
  testID: string;
  /** The page of `editVisit` that changes it, if the patient may. */
  editPage?: PageName | false;
  force?: boolean;
  contentStyle?: StyleValue;
  /** A section without content is left out. */
  content: ReactNode;
}

function resolveSummary({ state, selectors }: ResolveArgs) {
  const visit = selectors.getCurrentVisit(state);
  const patient = selectors.getCurrentVisitPatient(state);
  const offer = selectors.getVisitTypeMembershipFromVisitTypeAndProvider(
    state,
    selectors.getCurrentVisitType(state),
    selectors.getCurrentVisitProviderID(state),
  );
  const practiceID = selectors.getUserPracticeID(state, patient);
  return {
    familyAccounts: selectors.getPracticePreferenceValue(state, 'family_accounts', false),
    prefersFirstAvailable: selectors.getCurrentVisitPrefersFirstAvailable(state),
    hasOtherVisitTypes: selectors.getVisitTypesWithAvailableProviders(state).length > 1,
    unschedulableForPatients: offer?.unschedulable_for_patients,
    questions: selectors.getCurrentVisitIntakeForm(state),
    answers: state.data.session.visit.questions,
    pharmacy: selectors.getUserPharmacy(state, patient),
    creditCard: selectors.getUserCreditCardInfo(state, patient),
    pricing: selectors.getVisitPricing(state, visit),
    priceFlow: visit && selectors.getVisitPriceFlow(state, visit),
    hideCopayAmount: selectors.getVisitTypePreference(state, 'hide_copay_amount', false),
    billingNoticeVerbiage: selectors.getPracticeVerbiageValue(state, 'visit_billing_notice', '', practiceID),
  };
}

export const VisitConfirmationPage = pageFactory(
  'VisitConfirmationPage',
  {
    styles: visitConfirmationStyles,
    mixins: [AbandonRequest, InsuranceActions, FamilyCards],
    navigation: visitConfirmationNavigation,
  },
  ({ Parent }) =>
    class VisitConfirmationPage extends Parent {
      override resolveState(args: ResolveArgs) {
        // The patient has a section of their own.
        return { ...super.resolveState(args), ...resolveSummary(args), subject: undefined };
      }

      override componentMounted(): void {
        super.componentMounted();
        this.runHandler(() => this.followPriceFlow(this.getState('priceFlow')));
      }

      onStateUpdated_priceFlow(flow: PriceFlow | undefined, _old: unknown, initial: boolean): unknown {
        return initial ? undefined : this.followPriceFlow(flow);
      }

      followPriceFlow(flow: PriceFlow | undefined): unknown {
        const { visit, visitType, patient, provider } = this.getState();
        if (!visit || this.hasBeenLeft()) return undefined;
        if (flow === 'pending')
          return this.runNamedAction('getVisitPrice', visit, visitType?.id, patient?.id, provider?.id);
        if (flow === 'ambiguous') return this.pushModal(<InsuranceIssueModal />);
        return flow === 'failure' ? this.navigateTo(toInsuranceForm(this.getApp(), 'confirm')) : undefined;
      }

      onCancelVisit(): void {
        const visit = this.getState('visit');
        if (visit) this.offerToAbandon(visit, { flow: 'patientHome' });
      }

      /** Answers given for an earlier visit type are filed too, perhaps for another patient, so they must be seen. */
      listAnswers(): { label?: string | null; text: string }[] {
        const { questions, answers } = this.getState();
        const all = withFormerQuestions(questions, answers).map((question) => ({
          ...question,
          text: describeAnswer(question, this.getCurrentLocale()),
        }));
        return all.filter(({ kind, text }, index) => kind !== 'message' && (text || index < questions.length));
      }

      renderText(text: string | false | null | undefined): ReactNode {
        return text ? <AdvancedText style={this.style('sectionText')}>{text}</AdvancedText> : null;
      }

      renderDetails(): ReactNode {
        return (
          <>
            {this.listAnswers().map(({ label, text }, index) => (
              <Fragment key={index}>
                <AdvancedText style={this.style('answerTitle')}>{label}</AdvancedText>
                <AdvancedText style={this.style('answer')}>
                  {text || this.langTerm('patient_no_response_given')}
                </AdvancedText>
              </Fragment>
            ))}
            <AdvancedText style={this.style('answerTitle')}>{this.langTerm('attachments')}</AdvancedText>
            <AttachmentsFragment
              viewOnly
              emptyMessageContainerStyle={this.style('noAttachments')}
              emptyMessageStyle={this.style('noAttachmentsText')}
            />
          </>
        );
      }

      renderCard(): ReactNode {
        const card = this.getState('creditCard');
        if (!card) return null;
        const { last4, kind } = card;
        return (
          <SettledCard>
            {last4 ? (
              <View style={this.style('card')}>
                <CCSymbol ccType={kind} />
                {this.renderText(this.langTerm('ending_in_last4', { last4 }))}
              </View>
            ) : (
              this.renderText(this.langTerm('no_payment_info'))
            )}
          </SettledCard>
        );
      }

      renderPrice(): ReactNode {
        const { visit, hideCopayAmount, priceFlow, pricing } = this.getState();
        if (!visit || hideCopayAmount) return null;
        if (this.isWaiting('getVisitPrice'))
          return <LoadingSpinner size="small" containerStyle={this.style('priceSpinner')} />;
        return priceFlow === 'cash' && !pricing?.price ? null : <VisitPriceRow visit={visit} testID="visitPrice" />;
      }

      renderAgreement(): ReactNode {
        // Another phone may give the request to somebody else, for whom nobody has agreed yet.
        return (
          <Form key={this.getState('patient')?.id} ref={this.setFormReference}>
            <CheckBoxField field="billingNoticeAgreed" testID="agreementCheckbox">
              <VerbiageView
                verbiage={this.getState('billingNoticeVerbiage')}
                alternateText={this.langTerm('i_have_read_and_i_confirm_that_the_information')}
                autoHeight
                bodyStyle={this.styleProp('NOTICE_RULES')}
              />
            </CheckBoxField>
          </Form>
        );
      }

      getSections(): Section[] {
        const state = this.getState();
        const { patient, provider, visitType, scheduledAt, pharmacy } = state;
        const isOpen = isVisitPendingSubmission(state.visit);
        return [
          {
            caption: capitalize(this.langTerm('patient')),
            testID: 'patientEdit',
            editPage: isOpen && state.familyAccounts && 'ChoosePatientPage',
            contentStyle: this.style('personContent'),
            content: patient && <PatientRow patient={patient} testID="visitPatient" />,
          },
          {
            caption: capitalize(this.langTerm('provider')),
            testID: 'providerEdit',
            editPage: isOpen && !state.prefersFirstAvailable && 'SelectProviderPage',
            contentStyle: this.style('personContent'),
            content: provider && <ProviderRow provider={provider} testID="visitProvider" />,
          },
          {
            caption: this.langTerm('type_of_visit'),
            testID: 'visitTypeEdit',
            editPage: isOpen && state.hasOtherVisitTypes && 'VisitTypePage',
            content: visitType && this.renderText(visitType.name || this.langTerm('general_visit')),
          },
          {
            caption: this.langTerm('visit_details'),
            testID: 'visitDetailsEdit',
            editPage: 'VisitDetailsPage',
            content: this.renderDetails(),
          },
          {
            caption: this.langTerm('schedule_visit'),
            testID: 'scheduleVisitEdit',
            editPage: !state.unschedulableForPatients && 'ScheduleVisitPage',
            content: this.renderText(scheduledAt && this.writeDate(scheduledAt, 'appointment')),
          },
          {
            caption: this.langTerm('pharmacy'),
            testID: 'pharmacyEdit',
            editPage: 'PharmacySearchPage',
            force: true,
            content: pharmacy && (
              <SettledCard>
                <PharmacyRow pharmacy={pharmacy} style={this.style('zeroPadding')} />
              </SettledCard>
            ),
          },
          {
            caption: this.langTerm('payment_method'),
            testID: 'paymentMethodEdit',
            editPage: 'CreditCardPage',
            force: true,
            content: this.renderCard(),
          },
          { caption: this.langTerm('patient_responsibility'), testID: 'priceEdit', content: this.renderPrice() },
          {
            caption: this.langTerm('acknowledgment'),
            testID: 'agreementSection',
            contentStyle: this.style('formContent'),
            content: this.renderAgreement(),
          },
        ];
      }

      renderSection({ editPage, force, content, ...section }: Section): ReactNode {
        if (!content) return null;

        const route = editPage ? ({ flow: 'editVisit', page: editPage, force } as const) : undefined;
        return (
          <DetailsInfoSection {...section} key={section.testID} onEdit={route ? () => this.navigateTo(route) : null}>
            {content}
          </DetailsInfoSection>
        );
      }

      override render(): ReactNode {
        const { visit, scheduledAt, creditCard, pharmacy, cardChange } = this.getState();
        return super.render(
          <>
            {this.getSections().map(this.renderSection)}
            <NavigationButtons vertical>
              <Button
                eventID="visitSubmit"
                testID="visitSubmit"
                caption={this.langTerm(scheduledAt ? 'schedule_visit' : 'request_visit')}
                // Nobody agrees to a card or a pharmacy that isn't shown.
                disabled={Boolean((creditCard || pharmacy) && cardChange)}
                onPress={this.submit}
              />
              {isVisitPendingSubmission(visit) && (
                <Button
                  eventID="visitCancel"
                  testID="visitCancel"
                  theme="white"
                  caption={this.langTerm('cancel')}
                  disabled={this.isWaiting('transition')}
                  onPress={this.onCancelVisit}
                />
              )}
            </NavigationButtons>
          </>,
        );
      }
    },
);
