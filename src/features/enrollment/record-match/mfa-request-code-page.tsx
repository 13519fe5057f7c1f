import type { ReactNode } from 'react';
import { isRefusal } from '#/api/api-error';
import type { ResolveArgs } from '#/component/store-binding';
import { settings } from '#/core/config/settings';
import { formatPhoneNumber, toDialAddress } from '#/core/domain/contact-details';
import type { ID } from '#/core/records/id';
import type { CodeDeliveryData } from '#/core/records/session';
import { firstOf } from '#/core/utils/lists';
import { Form } from '#/ui/fields/form/form';
import { GroupRadioButtonField } from '#/ui/fields/group-radio-button/group-radio-button-field';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { Link } from '#/ui/toolkit/buttons/link/link';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { CODE_CHANNELS, type CodeChannel, inEnrollingFlows, maskedContact, RecordMatch } from './record-match';
import { recordMatchStyles } from './record-match-styles';

const CHANNEL_CAPTIONS = { sms: 'send_me_a_text', voice: 'call_me', email: 'send_me_an_email' } as const;

/** The practice may already hold a record of this person, who picks one of its contacts to get a code at. */
export const MFARequestCodePage = pageFactory(
  'MFARequestCodePage',
  {
    styles: recordMatchStyles,
    mixins: [RecordMatch],
    navigation: inEnrollingFlows({
      shouldMount: ({ state, selectors }) => selectors.isMFARequired(state),
      next: { page: 'MFAConfirmCodePage' },
    }),
  },
  ({ Parent }) =>
    class MFARequestCodePage extends Parent {
      override resolveState(args: ResolveArgs) {
        const practice = args.selectors.getCurrentPractice(args.state);
        return {
          ...super.resolveState(args),
          ...this.getState({ hasLoadFailed: false }),
          practicePhone: practice?.phone || practice?.office || settings.supportPhone,
        };
      }

      override componentMounting(): void {
        super.componentMounting();
        void this.loadMatch();
      }

      async loadIntegrationDataAction(userID: ID | undefined): Promise<void> {
        // An earlier match may be that of another member of the family, and must not outlive a failure.
        await this.storeMatch({});
        const answer = await this.ombrixAPI('getIntegrationMatchData', { userID }).catch((error: unknown) => {
          throw isRefusal(error) ? new Error(this.langTerm('unable_to_find_matching_user')) : error;
        });
        await this.storeMatch(firstOf(answer.data, {}));
      }

      async updateMFAOptionTypeAction(channel: CodeChannel): Promise<void> {
        const { dispatch, actions } = this.getStore();
        await dispatch(actions.setSessionMFAOptionType(channel));
      }

      sendCodeAction(userID: ID | undefined, patientID: ID | undefined, type: CodeChannel): Promise<unknown> {
        return this.ombrixAPI('sendCode', { userID, patientID, type });
      }

      private async storeMatch(data: CodeDeliveryData): Promise<void> {
        const { dispatch, actions } = this.getStore();
        await dispatch(actions.setSessionMFA({ ...this.getState('mfa'), data }));
      }

      private async loadMatch(): Promise<void> {
        this.setState({ hasLoadFailed: false });
        await this.runDataAction('loadIntegrationData', this.getState('currentMFAUser')?.id).catch(() =>
          this.setState({ hasLoadFailed: true }),
        );
      }

      async onSendCodePress(): Promise<void> {
        const { optionType } = await this.getFormData<{ optionType: CodeChannel }>();
        const { currentMFAUser, mfa } = this.getState();
        await this.runTransitionAction('sendCode', currentMFAUser?.id, mfa.data.patientid, optionType);
        await this.runTransitionAction('updateMFAOptionType', optionType);
        await this.navigateNext({ toast: { type: 'success', message: this.langTerm('authentication_code_sent') } });
      }

      /** The dialler asks before it calls. */
      callUs(): Promise<void> {
        return this.openURL(toDialAddress(this.getState('practicePhone')));
      }

      private getChannels(): CodeChannel[] {
        return CODE_CHANNELS.filter((channel) => this.getState('mfa').data.auth?.[channel]);
      }

      renderMFAOptionType(): ReactNode {
        const { data, optionType } = this.getState('mfa');
        const channels = this.getChannels();
        if (channels.length === 0) return null;
        const options = channels.map((value) => ({
          value,
          caption: `${this.langTerm(CHANNEL_CAPTIONS[value])} (${maskedContact(data, value)})`,
        }));
        const start = channels.find((channel) => channel === optionType.toLowerCase()) ?? channels[0];
        return (
          <Form ref={this.setFormReference}>
            <GroupRadioButtonField field="optionType" options={options} value={start} />
          </Form>
        );
      }

      private renderButton(): ReactNode {
        if (this.getState('hasLoadFailed')) {
          return <Button caption={this.langTerm('try_again')} eventID="tryAgain" onPress={this.loadMatch} />;
        }
        const isSending = this.isWaiting('transition');
        return (
          <Button
            caption={this.langTerm('send_code')}
            eventID="sendMFACode"
            disabled={isSending || this.getChannels().length === 0}
            waiting={isSending}
            onPress={this.onSendCodePress}
          />
        );
      }

      override render(): ReactNode {
        if (this.isWaiting('data')) {
          return super.render(
            <ContainerView layoutContext="main">
              <LoadingSpinner size="large" message={this.langTerm('loading_integration_data')} />
            </ContainerView>,
          );
        }
        const header = this.getPageHeaderProps({
          pageTitle: this.langTerm('match_health_records'),
          pageDescription: this.langTerm('match_health_records_description'),
        });
        const phone = formatPhoneNumber(this.getState('practicePhone'));
        return super.render(
          <ContainerView layoutContext="main">
            <PageHeader {...header} />
            <AdvancedText style={this.style('centredText', 'choiceQuestion')}>
              {this.langTerm('how_to_verify_identity')}
            </AdvancedText>
            {this.renderMFAOptionType()}
            <NavigationButtons vertical>{this.renderButton()}</NavigationButtons>
            <AdvancedText style={this.style('centredText')}>{this.langTerm('need_assistance')}</AdvancedText>
            <AdvancedText style={this.style('centredText', 'assistance')}>
              {this.langTerm('call_us_at')} <Link raw caption={phone} eventID="callUs" onPress={this.callUs} />
            </AdvancedText>
          </ContainerView>,
        );
      }
    },
);
