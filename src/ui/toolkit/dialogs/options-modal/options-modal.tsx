import type { ReactNode } from 'react';
import { View, type ViewProps } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import type { IconProps } from '#/ui/toolkit/pictures/icon/icon';
import type { DialogButton, DialogButtons, DialogPress, GenericModalProps } from '../generic-modal/dialog-types';
import { GenericModal } from '../generic-modal/generic-modal';
import type { CloseOutcome } from '../modal/modal-result';
import { alignToBottom } from '../modal/placement';
import { optionsModalStyles } from './options-modal-styles';

export interface ModalOption {
  eventID: string;
  icon: IconProps['icon'];
  caption: string;
  /** Closes the modal itself, if it should close. */
  onPress: (press: { event?: unknown }) => unknown;
}

export interface OptionsModalProps extends GenericModalProps {
  /** The answer false keeps the modal open. */
  onCancel?: (press: DialogPress) => unknown;
}

/** A sheet with a row of large icon buttons and Cancel. A derived one supplies `getOptions`. */
export const OptionsModal = componentFactory(
  'OptionsModal',
  ({ Parent }) =>
    class OptionsModal extends Parent {
      declare readonly props: OptionsModalProps;
      static defaultProps: Partial<GenericModalProps> = {
        allowScrolling: false,
        calculateParentContainerStyle: alignToBottom,
      };
      override styleSheet = optionsModalStyles;

      private isChoosing = false;

      getOptions(): ModalOption[] {
        return [];
      }

      /** The second tap of a double tap chooses nothing, while the sheet is still going. */
      private async choose(option: ModalOption, press: { event?: unknown }): Promise<void> {
        if (this.isChoosing || this._closing) return;
        this.isChoosing = true;
        try {
          await option.onPress(press);
        } finally {
          this.isChoosing = false;
        }
      }

      async onCancel(press: DialogPress): CloseOutcome {
        if ((await this.callProvidedCallback('onCancel', press)) === false) return false;
        return this.close({ ...press, result: 0 });
      }

      override getButtons(cancel?: DialogButton | null): DialogButtons {
        return [{ caption: this.langTerm('cancel'), testID: 'optionsModalCancel', onPress: this.onCancel, ...cancel }];
      }

      override getDialogAttributes(): ViewProps {
        const attributes = super.getDialogAttributes();
        const captions = this.getOptions().map((option) => option.caption);
        return { role: attributes.role, 'aria-label': attributes['aria-label'] ?? captions.join(', ') };
      }

      override renderTitleBar(): ReactNode {
        return null;
      }

      override getContent(): ReactNode {
        return (
          <View style={this.style('options')}>
            {this.getOptions().map((option) => (
              <View key={option.eventID} style={this.style('option')}>
                <IconButton
                  {...option}
                  size={this.styleProp('ICON_SIZE_LARGE')}
                  onPress={(press) => this.choose(option, press)}
                />
              </View>
            ))}
          </View>
        );
      }
    },
  GenericModal,
);
