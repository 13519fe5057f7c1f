/*
 * Builds a dialog that either offers to ring the patient or shows how a telephone call is going.
 * It adds no state of its own: mode and callActive come in as props, choose the status text and
 * decide which body is drawn under the icon. Presses go out through the callbacks in the props, so
 * the dialog moves from offer to call when its opener passes new props.
 */
import type { ReactNode } from 'react';
import { View, type ViewProps } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { getUserPhoneNumber } from '#/core/domain/users';
import type { UserRecord } from '#/core/records/user';
import { Button } from '#/ui/toolkit/buttons/button/button';
import type { GenericModalProps } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import { GenericModal } from '#/ui/toolkit/dialogs/generic-modal/generic-modal';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { sipCallProviderModalStyles } from './sip-call-provider-modal-styles';

export interface SIPCallProviderModalProps extends GenericModalProps {
  /** "disconnect", the default, offers a call; in "call" one is under way. */
  mode?: 'disconnect' | 'call';
  /** The call is connected. */
  callActive?: boolean;
  patient?: Partial<UserRecord> | null;
  onCallPatient?: () => unknown;
  onSwitchToVideo?: () => unknown;
}

/** Offers to ring the patient's telephone when their video fails, and shows how that call goes. */
export const SIPCallProviderModal = componentFactory(
  'SIPCallProviderModal',
  ({ Parent }) =>
    class SIPCallProviderModal extends Parent {
      declare readonly props: SIPCallProviderModalProps;
      override styleSheet = sipCallProviderModalStyles;

      private getStatus(): string {
        // Any mode but 'call', including none, gives the offer text. callActive alone changes
        // nothing: { callActive: true } without a mode still reads as trouble with the video.
        if (this.props.mode !== 'call') return this.langTerm('the_patient_is_having_trouble_connecting_video');
        return this.langTerm(this.props.callActive ? 'audio_connected' : 'connecting_audio');
      }

      /**
       * There is no title bar to name the dialog, so the status is its accessible name and changes
       * with the call.
       */
      override getDialogAttributes(): ViewProps {
        return { role: 'dialog', 'aria-label': this.getStatus() };
      }

      override renderTitleBar(): ReactNode {
        return null;
      }

      private renderOffer(): ReactNode {
        // The number is just shown, for dialling by hand. Without one the sentence is left out,
        // and the call through the app is still offered.
        const phoneNumber = getUserPhoneNumber(this.props.patient);
        return (
          <>
            {this.renderMessage({ term: 'you_can_call_the_patient_through_this_app_now' })}
            <Button
              caption={this.langTerm('call_patient_now')}
              style={this.style('action')}
              onPress={() => this.callProvidedCallback('onCallPatient')}
            />
            {phoneNumber
              ? this.renderMessage(this.langTerm('or_call_the_patient_via_telephone_at', { phoneNumber }))
              : null}
          </>
        );
      }

      private renderCall(): ReactNode {
        // Until the call connects, the spinner stands where the button will be. It borrows the
        // action style, which reserves at least a button's height.
        if (!this.props.callActive) return <LoadingSpinner size="large" containerStyle={this.style('action')} />;
        return (
          <Button
            caption={this.langTerm('try_video')}
            style={this.style('action')}
            onPress={() => this.callProvidedCallback('onSwitchToVideo')}
          />
        );
      }

      /**
       * The status is a polite live region, so a screen reader can speak the change from
       * connecting to connected without cutting off other speech.
       */
      override getContent(): ReactNode {
        return (
          <View style={this.style('column')}>
            <AdvancedText aria-live="polite" style={this.style('status')}>
              {this.getStatus()}
            </AdvancedText>
            <Icon icon="phone-ringing" style={this.style('phoneIcon')} />
            {this.props.mode === 'call' ? this.renderCall() : this.renderOffer()}
          </View>
        );
      }
    },
  GenericModal,
);
