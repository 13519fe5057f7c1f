import { createRef, type ReactNode } from 'react';
import { View } from 'react-native';
import type { ResolveArgs } from '#/component/store-binding';
import { formatPhoneNumber, toDialAddress } from '#/core/domain/contact-details';
import type { EligibilityOutcome } from '#/core/domain/eligibility';
import type { InstanceOf } from '#/framework/component/types';
import type { PageProps } from '#/ui/frame/base-pages/base-page';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { findPatientRecord } from '#/ui/people/patient-insurance';
import { PersonalInfoForm } from '#/ui/people/personal-info-form/personal-info-form';
import { UserActions } from '#/ui/people/user-actions';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { Link } from '#/ui/toolkit/buttons/link/link';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { DetailsInfoSection } from '#/ui/toolkit/layout/details-info-section/details-info-section';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';
import type { SlateHeaderProps } from '#/ui/toolkit/layout/slate/slate';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { InsuranceForm } from '../insurance-form/insurance-form';
import { insuranceShouldMountFactory, isPolicyComplete } from '../insurance-should-mount';
import { insurancePageStyles } from './insurance-page-styles';

/** What the server records, in any language, when a patient goes on after the last failed check. */
const WITHOUT_INSURANCE_TERMS = 'Would you like to continue without insurance? [patient selected "Continue"]';

type Mode = 'insuranceForm' | 'confirm' | 'personalInfoForm' | 'verificationFailed';

export interface InsurancePageProps extends PageProps {
  /** A link may name anything; whatever is no mode shows the form. */
  mode?: string;
  /** Shows the policy without taking changes. */
  review?: boolean;
}

const enrolling = {
  pageType: 'enrollment',
  area: 'enrollment',
  title: { term: 'insurance' },
  hasSideMenu: true,
  next: { page: 'EnrollmentSuccessPage', reset: true },
  step: { caption: 'insurance', visible: insuranceShouldMountFactory(true, true) },
  shouldMount: insuranceShouldMountFactory(true),
} satisfies PageEntry;

const forDependent = { ...enrolling, steps: false } satisfies PageEntry;

/** The current user's policy: to enter it, to correct what the insurer did not confirm, and to go on without it. */
export const InsurancePage = pageFactory(
  'InsurancePage',
  {
    styles: insurancePageStyles,
    mixins: [UserActions],
    navigation: {
      enrollment: enrolling,
      addDependent: forDependent,
      addDependentMyAccount: forDependent,
      updateDependent: forDependent,
      requestVisitInsurance: {
        ...forDependent,
        openTo: 'patients',
        firstInFlow: true,
        next: { flow: 'requestVisit', reset: true },
        shouldMount: () => true,
      },
      account: {
        area: 'account',
        title: { term: 'insurance' },
        openTo: 'patients',
        sideMenuItem: ({ state, selectors, isPatient, isFlow }) => {
          const accepts = (name: string) => Boolean(selectors.getPracticePreferenceValue(state, name, false));
          const isOffered = accepts('accept_manual_insurance') || accepts('accept_supported_insurance');
          return isPatient && isOffered && !isFlow('enrollment') && { order: 50, icon: 'paper' };
        },
      },
    },
  },
  ({ Parent }) =>
    class InsurancePage extends Parent {
      declare readonly props: InsurancePageProps;
      protected readonly insuranceForm = createRef<InstanceOf<typeof InsuranceForm>>();
      private closeRefusal: (() => void) | undefined;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const isRequest = this.isCurrentFlow('requestVisitInsurance');
        // A visit may be at another practice than the patient's own.
        const practice = isRequest ? selectors.getCurrentVisitPractice(state) : selectors.getCurrentPractice(state);
        const own = this.getState<{ mode: string | undefined; subMode: 'edit' | undefined; isOpening: boolean }>({
          mode: this.props.mode,
          subMode: undefined,
          isOpening: false,
        });
        return {
          ...super.resolveState(args),
          ...own,
          // The other modes name the patient in their titles or fields.
          subject: isRequest && own.mode === 'verificationFailed' ? selectors.getFamilyPatient(state) : undefined,
          practice,
          requiresValidatedInsurance: selectors.getPracticePreferenceValue(
            state,
            'require_validated_insurance',
            false,
            practice,
          ),
        };
      }

      onPropUpdated_mode(mode: string | undefined, _previous: unknown, initial: boolean): void {
        if (!initial) this.setState({ mode });
        if (mode === 'confirm') this.runHandler(this.openConfirmation);
      }

      override componentUnmounting(): void {
        this.closeRefusal?.();
        super.componentUnmounting();
      }

      /** Without a whole policy there is nothing to confirm, so the form is shown at once. */
      private async openConfirmation(): Promise<void> {
        this.setState({ isOpening: true });
        const store = this.getStore();
        const record = findPatientRecord({ app: this.getApp(), store }, this.getState('user')?.id);
        const document = await this.getHealthDocument(record, { awaitingState: false }).catch(() => undefined);
        const isComplete = isPolicyComplete(
          store.getState(),
          store.selectors,
          document?.insurance,
          this.getState('practice')?.id,
        );
        this.setState(({ mode }) => ({ isOpening: false, mode: isComplete ? mode : 'insuranceForm' }));
      }

      private getMode(): Mode {
        const mode = this.getState('mode');
        return mode === 'confirm' || mode === 'personalInfoForm' || mode === 'verificationFailed'
          ? mode
          : 'insuranceForm';
      }

      private getPracticeName(): string {
        return this.getState('practice')?.name || this.langTerm('this_practice');
      }

      private getFullName(): string {
        return this.getState('user')?.full_name ?? '';
      }

      /** That of the insurance form, unless overridden. */
      override getPageHeaderProps(...overrides: (SlateHeaderProps | null | undefined)[]): SlateHeaderProps {
        const pageTitle = this.props.review
          ? this.langTerm('insurance_information')
          : this.langTerm('enter_insurance_information', { fullName: this.getFullName() });
        return super.getPageHeaderProps({ pageTitle }, this.props, ...overrides);
      }

      getVerificationFailedPageHeaderProps(): SlateHeaderProps {
        const isRequired = this.getState('requiresValidatedInsurance');
        const header = isRequired
          ? {
              pageTitle: this.langTerm('valid_insurance_required', { practiceName: this.getPracticeName() }),
              pageDescription: this.langTerm('you_can_attempt_verify_again'),
            }
          : {
              pageTitle: this.langTerm('continue_without_insurance'),
              pageDescription: this.langTerm('without_insurance_pay_cash'),
            };
        return this.getPageHeaderProps(header, this.props);
      }

      getConfirmPageHeaderProps(): SlateHeaderProps {
        const fullName = this.getFullName();
        const header = {
          pageTitle: this.langTerm('confirm_fullnames_insurance_information', { fullName }),
          pageDescription: this.langTerm('in_order_to_verify_fullnames_insurance', { fullName }),
        };
        return this.getPageHeaderProps(header, this.props);
      }

      getPersonalInfoPageHeaderProps(): SlateHeaderProps {
        return this.getPageHeaderProps({ pageTitle: this.langTerm('personal_information') }, this.props);
      }

      /** The message stays until the next try, whichever screen that is made from. */
      protected showRefusal({ message }: EligibilityOutcome): void {
        this.closeRefusal = this.showToastError(message ?? this.langTerm('insurance_not_verified'));
      }

      protected async checkPolicy(form: InstanceOf<typeof InsuranceForm>): Promise<EligibilityOutcome> {
        this.closeRefusal?.();
        return form.validateInsuranceData(!this.props.review);
      }

      private async followCheck(form: InstanceOf<typeof InsuranceForm>): Promise<void> {
        const outcome = await this.checkPolicy(form);
        // Meanwhile the patient has begun to correct the policy, which the next check will be about.
        if (this.insuranceForm.current !== form) return;
        if (outcome.success) {
          await this.navigateNext();
        } else if (!this.hasBeenLeft()) {
          this.setState({ mode: outcome.remainingAttempts ? 'confirm' : 'verificationFailed' });
          this.showRefusal(outcome);
        }
      }

      async onSaveInsuranceData(): Promise<void> {
        const form = this.insuranceForm.current;
        if (!form) return;
        await form.saveInsuranceData();
        if (!this.isCurrentFlow('account')) return this.followCheck(form);
        const outcome = await this.checkPolicy(form);
        if (outcome.success) this.showToastSuccess(this.langTerm('successfully_updated_information'));
        else if (!this.hasBeenLeft()) this.showRefusal(outcome);
      }

      /** From the confirmation, which leads to the check. */
      async onEditInsuranceData(): Promise<void> {
        await this.insuranceForm.current?.saveInsuranceData();
        this.setState({ mode: 'confirm' });
      }

      async onConfirmInsuranceData(): Promise<void> {
        const form = this.insuranceForm.current;
        if (form) await this.followCheck(form);
      }

      async onSavePersonalInformationData(): Promise<void> {
        const userData = await this.getFormData();
        await this.updateUser({ userData, showSuccessToast: false });
        this.setState({ mode: 'confirm' });
      }

      onEditPersonalInfo(): void {
        this.setState({ mode: 'personalInfoForm' });
      }

      onEditInsurance(): void {
        this.setState({ mode: 'insuranceForm', subMode: 'edit' });
      }

      async continueWithoutInsuranceAction(): Promise<void> {
        const { practice, user } = this.getState();
        const terms = WITHOUT_INSURANCE_TERMS;
        await this.ombrixAPI('createTermsAgreement', { practiceID: practice?.id, userID: user?.id, terms });
      }

      async onContinue(): Promise<void> {
        await this.runTransitionAction('continueWithoutInsurance');
        await this.navigateNext();
      }

      callUs(): Promise<void> {
        return this.openURL(toDialAddress(this.getState('practice')?.phone));
      }

      private renderButton(eventID: string, caption: string, onPress: () => unknown): ReactNode {
        return (
          <NavigationButtons vertical>
            <Button eventID={eventID} testID={eventID} caption={caption} onPress={onPress} />
          </NavigationButtons>
        );
      }

      renderVerificationFailedMode(): ReactNode {
        const { practice, requiresValidatedInsurance } = this.getState();
        const isLeaving = this.isWaiting('transition');
        return (
          <>
            <PageHeader {...this.getVerificationFailedPageHeaderProps()} />
            <View style={this.style('contact')}>
              <AdvancedText style={this.style('contactText')}>
                {this.langTerm('contact_insurer', { insurer: this.getPracticeName() })}
              </AdvancedText>
              {practice?.phone && (
                <View style={this.style('phoneRow')}>
                  <Icon icon="phone-ringing" style={this.style('phoneIcon')} />
                  <Link caption={formatPhoneNumber(practice.phone)} eventID="callUs" onPress={this.callUs} />
                </View>
              )}
            </View>
            {!requiresValidatedInsurance && (
              <NavigationButtons vertical>
                <Button
                  eventID="continue"
                  caption={this.langTerm('continue')}
                  disabled={isLeaving}
                  waiting={isLeaving}
                  onPress={this.onContinue}
                />
              </NavigationButtons>
            )}
          </>
        );
      }

      renderInsuranceFormMode(): ReactNode {
        const { user, practice, subMode } = this.getState();
        return (
          <>
            <PageHeader {...this.getPageHeaderProps()} />
            {user && (
              <InsuranceForm
                key={user.id}
                ref={this.insuranceForm}
                user={user}
                practiceID={practice?.id}
                reviewState={this.props.review}
                disallowNoInsurance={false}
                hideVerificationStatus
              />
            )}
            {this.renderButton(
              'updateInsurance',
              this.langTerm('continue'),
              subMode === 'edit' ? this.onEditInsuranceData : this.onSaveInsuranceData,
            )}
          </>
        );
      }

      renderPersonalInfoFormMode(): ReactNode {
        const user = this.getState('user');
        return (
          <>
            <PageHeader {...this.getPersonalInfoPageHeaderProps()} />
            {user && (
              <PersonalInfoForm
                key={user.id}
                user={user}
                columns={2}
                disabled={this.isWaiting('transition')}
                formRef={this.setFormReference}
              />
            )}
            {this.renderButton('updatePersonalInfo', this.langTerm('continue'), this.onSavePersonalInformationData)}
          </>
        );
      }

      renderConfirmMode(): ReactNode {
        const { user, practice } = this.getState();
        return (
          <>
            <PageHeader {...this.getConfirmPageHeaderProps()} />
            <DetailsInfoSection
              caption={this.langTerm('personal_information')}
              eventID="editPersonalInfo"
              testID="editPersonalInfo"
              contentStyle={this.style('zeroPadding')}
              onEdit={this.onEditPersonalInfo}
            >
              {user && <PersonalInfoForm key={user.id} user={user} columns={2} reviewState />}
            </DetailsInfoSection>
            <DetailsInfoSection
              caption={this.langTerm('insurance_information')}
              eventID="editInsurance"
              testID="editInsurance"
              contentStyle={this.style('zeroPadding')}
              onEdit={this.onEditInsurance}
            >
              {user && (
                <InsuranceForm
                  key={user.id}
                  ref={this.insuranceForm}
                  user={user}
                  practiceID={practice?.id}
                  reviewState
                  hideVerificationStatus
                />
              )}
            </DetailsInfoSection>
            {this.renderButton('submitInsurance', this.langTerm('submit'), this.onConfirmInsuranceData)}
          </>
        );
      }

      renderMode(): ReactNode {
        if (this.getState('isOpening')) return <LoadingSpinner size="large" containerStyle={this.style('spinner')} />;
        switch (this.getMode()) {
          case 'confirm':
            return this.renderConfirmMode();
          case 'personalInfoForm':
            return this.renderPersonalInfoFormMode();
          case 'verificationFailed':
            return this.renderVerificationFailedMode();
          default:
            return this.renderInsuranceFormMode();
        }
      }

      override render(): ReactNode {
        return super.render(<ContainerView layoutContext="main">{this.renderMode()}</ContainerView>);
      }
    },
);
