import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { UserRecord } from '#/core/records/user';
import { SelectUserField } from '#/ui/people/select-user-field/select-user-field';
import { ConfirmModal, type ConfirmModalProps } from '#/ui/toolkit/dialogs/confirm-modal/confirm-modal';
import type { DialogButtons, DialogPress, GenericModalProps } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import type { CloseOutcome, ModalResult } from '#/ui/toolkit/dialogs/modal/modal-result';
import { reassignToProviderModalStyles } from './reassign-to-provider-modal-styles';

export interface ReassignResult extends ModalResult {
  selectedProvider: UserRecord;
}

export interface ReassignToProviderModalProps extends ConfirmModalProps {
  /** Answering false, or failing, keeps the modal open. */
  onAssign?: (result: ReassignResult) => unknown;
}

/** Picks, of the providers who offer the current visit's type, the one who takes the patient over. */
export const ReassignToProviderModal = componentFactory(
  'ReassignToProviderModal',
  ({ Parent }) =>
    class ReassignToProviderModal extends Parent {
      declare readonly props: ReassignToProviderModalProps;
      static defaultProps: Partial<GenericModalProps> = {
        title: { term: 'search_for_a_provider_to_assign_the_patient' },
        allowScrolling: false,
      };
      override styleSheet = reassignToProviderModalStyles;
      /** The reminder to choose goes with the choice, or with the dialog. */
      private removeReminder?: () => void;

      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          ...this.getState<{ selectedProvider: UserRecord | null }>({ selectedProvider: null }),
          currentProviderID: args.selectors.getCurrentVisitProviderID(args.state),
        };
      }

      override componentMounted(): void {
        super.componentMounted();
        this.addCleanup(() => this.removeReminder?.());
      }

      onProviderChange(selectedProvider: UserRecord | null): void {
        this.removeReminder?.();
        this.setState({ selectedProvider });
      }

      async onAssign(press: DialogPress): CloseOutcome {
        const selectedProvider = this.getState('selectedProvider');
        if (selectedProvider) return this.close({ ...press, eventName: 'onAssign', result: 1, selectedProvider });
        this.removeReminder = this.showToastError(this.langTerm('please_select_a_provider_first'), undefined, true);
        return false;
      }

      override getButtons(): DialogButtons {
        return super.getButtons(
          { caption: this.langTerm('cancel'), testID: 'reassignToProviderModalCancel' },
          {
            caption: this.langTerm('assign'),
            testID: 'assignToProviderModalConfirm',
            theme: 'default',
            onPress: this.onAssign,
          },
        );
      }

      override getContent(): ReactNode {
        return (
          <SelectUserField
            mode="providers"
            loadUnavailables
            selectUnschedulableProviders
            hideProviderAvailability
            excludedUserID={this.getState('currentProviderID')}
            caption={this.langTerm('enter_provider_name')}
            onChange={this.onProviderChange}
          />
        );
      }
    },
  ConfirmModal,
);
