import { componentFactory } from '#/component/component-factory';
import { getTitledName } from '#/core/domain/users';
import type { DialogButtons, DialogPress } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import type { CloseOutcome } from '#/ui/toolkit/dialogs/modal/modal-result';
import { askAbout } from '../../visit-question';
import { ScheduledVisitModal } from '../scheduled-visit-modal/scheduled-visit-modal';

/** Calls a patient who is somewhere else in the app, perhaps in the call of another member of the family. */
export const CalledVisitModal = componentFactory(
  'CalledVisitModal',
  ({ Parent }) =>
    class CalledVisitModal extends Parent {
      override resolveProps(props: this['props']): this['props'] {
        const { visit, user } = props;
        const full_name = getTitledName(user) || this.langTerm('your_provider', '{_term}');
        return {
          ...super.resolveProps(props),
          icon: 'clock',
          title: this.langTerm('waiting_to_join_modal_title', '{^term}'),
          message: askAbout(this, visit, this.langTerm('waiting_to_join_modal_message', { full_name })),
        };
      }

      /** After a failure it stays, for another try. */
      private async onJoin(press: DialogPress): CloseOutcome {
        return (await this.joinCall(this.getVisit())) ? this.resolve(undefined, 1, press) : false;
      }

      override getButtons(): DialogButtons {
        return [
          {
            caption: this.langTerm('later'),
            disabled: this.isWaiting(),
            onPress: (press) => this.resolve(undefined, 0, press),
          },
          { caption: this.langTerm('join_now'), theme: 'default', testID: 'joinCalledVisit', onPress: this.onJoin },
        ];
      }
    },
  ScheduledVisitModal,
);
