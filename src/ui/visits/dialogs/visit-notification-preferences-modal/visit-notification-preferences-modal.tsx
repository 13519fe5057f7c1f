import type { ReactNode } from 'react';
import { View, type ViewProps } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { getUserPhoneNumber } from '#/core/domain/users';
import type { ChannelRecord } from '#/core/records/channel';
import { SwitchField } from '#/ui/fields/switch/switch-field';
import { AlertModal } from '#/ui/toolkit/dialogs/alert-modal/alert-modal';
import type { DialogButtons, GenericModalProps } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { visitNotificationPreferencesModalStyles } from './visit-notification-preferences-modal-styles';

type ChannelKind = 'sms' | 'voice';

const NO_BREAK_SPACE = '\u00a0';

/** Tells a patient that the visit is submitted, and lets them choose a text or a call for when it begins. */
export const VisitNotificationPreferencesModal = componentFactory(
  'VisitNotificationPreferencesModal',
  ({ Parent }) =>
    class VisitNotificationPreferencesModal extends Parent {
      static defaultProps: Partial<GenericModalProps> = { title: '', closeButton: true };
      override styleSheet = visitNotificationPreferencesModalStyles;
      /** Changes take turns, so that the server ends with the last choice. */
      private lastChange: Promise<unknown> = Promise.resolve();

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          ...this.getState({ refusals: 0 }),
          // The channels are the guarantor's, also while they act for a dependent.
          phoneNumber: getUserPhoneNumber(selectors.getMasterUser(state)),
          smsChannel: selectors.getChannelOfKind(state, 'sms'),
          voiceChannel: selectors.getChannelOfKind(state, 'voice'),
        };
      }

      override componentMounted(): void {
        super.componentMounted();
        const { smsChannel, voiceChannel } = this.getState();
        if (!smsChannel?.is_active && !voiceChannel?.is_active) this.onSwitch(true, 'sms', 'voice');
      }

      /** "The server could not be reached" would else stand over the whole wait and the call. */
      override componentUnmounting(): void {
        super.componentUnmounting();
        this.getApp().popFailure(this.getToastOrigin('updateNotificationChannel'));
      }

      /** Shows the choice at once. A channel whose change the server refuses gets its former value back. */
      async updateNotificationChannelAction(value: boolean, kind: ChannelKind, otherKind: ChannelKind): Promise<void> {
        const [chosen, other] = this.getStore(({ state, selectors }) =>
          [kind, otherKind].map((each) => selectors.getChannelOfKind(state, each)),
        );
        const changes = [
          { ...chosen, is_active: value },
          { ...other, is_active: !value },
        ];
        await this.storeChannels(changes);
        const outcomes = await Promise.allSettled(changes.map((data) => this.ombrixAPI('updateChannel', { data })));
        const failure = outcomes.find((outcome) => outcome.status === 'rejected');
        if (!failure) return;

        const refused = [chosen, other].filter((_, index) => outcomes[index]?.status === 'rejected');
        await this.storeChannels(refused.map((channel) => ({ ...channel, is_active: Boolean(channel?.is_active) })));
        this.setState(({ refusals }) => ({ refusals: refusals + 1 }));
        throw failure.reason;
      }

      private async storeChannels(channels: Partial<ChannelRecord>[]): Promise<void> {
        await this.getStore(({ state, selectors, multiDispatchUpdate }) =>
          selectors.getMasterUserID(state) ? multiDispatchUpdate({ data: { channels } }) : undefined,
        );
      }

      onSwitch(value: boolean, kind: ChannelKind, otherKind: ChannelKind): void {
        const change = this.getAPI()
          .withinSession(this.lastChange)
          .then(() => this.runDataAction('updateNotificationChannel', value, kind, otherKind));
        this.lastChange = change.catch(() => {});
        this.runHandler(() => change);
      }

      override getDialogAttributes(): ViewProps {
        return { role: this.props.inline ? 'group' : 'dialog', 'aria-label': this.langTerm('success_title') };
      }

      override getButtons(): DialogButtons {
        const caption = this.langTerm('okay');
        return super.getButtons({ caption, testID: 'visitNotificationPreferencesModalConfirm', theme: 'default' });
      }

      override renderTitleBar(): ReactNode {
        return this.props.inline ? null : super.renderTitleBar();
      }

      private renderSwitches(): ReactNode {
        const { smsChannel, voiceChannel, refusals } = this.getState();
        return (
          // A switch keeps its own value, so after a refusal both start afresh from the store's.
          <View key={refusals} style={this.style('switches')}>
            <SwitchField
              eventID="smsNotification"
              caption={this.langTerm('text')}
              value={Boolean(smsChannel?.is_active)}
              onChange={(value) => this.onSwitch(Boolean(value), 'sms', 'voice')}
            />
            <SwitchField
              eventID="phoneNotification"
              caption={this.langTerm('phone')}
              value={Boolean(voiceChannel?.is_active)}
              onChange={(value) => this.onSwitch(Boolean(value), 'voice', 'sms')}
            />
          </View>
        );
      }

      override getContent(): ReactNode {
        const phoneNumber = () => (
          <AdvancedText style={this.style('phoneNumber')}>
            {this.getState('phoneNumber').replace(' ', NO_BREAK_SPACE)}
          </AdvancedText>
        );
        return (
          <View style={this.style('blocks')}>
            <View style={this.style('block')}>
              <AdvancedText role="heading" style={this.style('largeTitle')}>
                {this.langTerm('success_title')}
              </AdvancedText>
              {this.renderMessage({ term: 'visit_submitted_and_provider_has_been_notified' })}
            </View>
            <View style={this.style('block')}>
              <AdvancedText style={this.style('title')}>{this.langTerm('whats_next')}</AdvancedText>
              {this.renderMessage({ term: 'relax_we_will_let_you_know_when_provider_is_ready' })}
            </View>
            <View style={this.style('block')}>
              {this.renderMessage(this.langTerm('notify_me_at_by', { phoneNumber }))}
              {this.renderSwitches()}
              <AdvancedText style={this.style('hint')}>
                {this.langTerm('select_at_least_one_notification_method')}
              </AdvancedText>
            </View>
          </View>
        );
      }
    },
  AlertModal,
);
