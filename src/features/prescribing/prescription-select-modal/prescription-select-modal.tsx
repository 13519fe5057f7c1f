import { componentFactory } from '#/component/component-factory';
import type { CloseOutcome } from '#/ui/toolkit/dialogs/modal/modal-result';
import {
  type ModalOption,
  OptionsModal,
  type OptionsModalProps,
} from '#/ui/toolkit/dialogs/options-modal/options-modal';

/** The answer false keeps the modal open. */
export interface PrescriptionSelectModalProps extends OptionsModalProps {
  onSelectMedication?: () => unknown;
  onSelectSupply?: () => unknown;
}

/** Is the new prescription a medication or a supply? */
export const PrescriptionSelectModal = componentFactory(
  'PrescriptionSelectModal',
  ({ Parent }) =>
    class PrescriptionSelectModal extends Parent {
      declare readonly props: PrescriptionSelectModalProps;

      private select(eventName: 'onSelectMedication' | 'onSelectSupply'): CloseOutcome {
        return this.resolve(eventName, 1);
      }

      override getOptions(): ModalOption[] {
        return [
          {
            eventID: 'selectMedication',
            icon: 'pill',
            caption: this.langTerm('medication'),
            onPress: () => this.select('onSelectMedication'),
          },
          {
            eventID: 'selectSupply',
            icon: 'wheelchair',
            caption: this.langTerm('supply'),
            onPress: () => this.select('onSelectSupply'),
          },
        ];
      }
    },
  OptionsModal,
);
