import { componentFactory } from '#/component/component-factory';
import type { IconName } from '#/core/icons/icon-map';
import type { TextTermKey } from '#/locales/terms';
import {
  type ModalOption,
  OptionsModal,
  type OptionsModalProps,
} from '#/ui/toolkit/dialogs/options-modal/options-modal';
import type { ChannelKind } from './channel-rows';

export interface NotificationTypeModalProps extends OptionsModalProps {
  onSelect?: (kind: ChannelKind) => unknown;
}

const OPTIONS: [eventID: string, icon: IconName, caption: TextTermKey, kind: ChannelKind][] = [
  ['selectEmail', 'letter', 'via_email', 'email'],
  ['selectPhone', 'phone-call-ringing', 'via_phone', 'voice'],
  ['selectSMS', 'chat-bubble-reply', 'via_sms', 'sms'],
];

/** How shall the new notifications come? */
export const NotificationTypeModal = componentFactory(
  'NotificationTypeModal',
  ({ Parent }) =>
    class NotificationTypeModal extends Parent {
      declare readonly props: NotificationTypeModalProps;

      async onSelect(kind: ChannelKind): Promise<void> {
        await this.callProvidedCallback('onSelect', kind);
        await this.close({ result: 0 });
      }

      override getOptions(): ModalOption[] {
        return OPTIONS.map(([eventID, icon, caption, kind]) => ({
          eventID,
          icon,
          caption: this.langTerm(caption),
          onPress: () => this.onSelect(kind),
        }));
      }
    },
  OptionsModal,
);
