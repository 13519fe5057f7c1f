import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { IconName } from '#/core/icons/icon-map';
import { isFilled } from '#/core/utils/records';
import type { TextTermKey } from '#/locales/terms';
import { AlertModal, type AlertModalProps } from '#/ui/toolkit/dialogs/alert-modal/alert-modal';
import type { DialogButtons, GenericModalProps } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import type { ModalHandler } from '#/ui/toolkit/dialogs/modal/modal-result';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { visitSummaryModalStyles } from './visit-summary-modal-styles';

export interface VisitSummaryModalProps extends AlertModalProps {
  /** The button was pressed while another patient waits. */
  onComplete?: ModalHandler;
  /** It was pressed while nobody does. */
  onReturn?: ModalHandler;
}

interface Section {
  term: TextTermKey;
  icon: IconName;
  status: string;
  completed: boolean;
}

function canChargeCurrentVisit({ state, selectors }: ResolveArgs): boolean {
  return (
    selectors.isBillingRequired(state) &&
    isFilled(selectors.getUserCreditCardInfo(state, selectors.getCurrentVisitPatientID(state))) &&
    selectors.isUserAbleToChargeCurrentVisit(state, selectors.getCurrentUser(state)) &&
    selectors.getVisitTypePreference(state, 'billing_require_credit_card') !== 'never'
  );
}

/** A checklist of what was done in the current visit, for the provider who is about to leave it. */
export const VisitSummaryModal = componentFactory(
  'VisitSummaryModal',
  ({ Parent }) =>
    class VisitSummaryModal extends Parent {
      declare readonly props: VisitSummaryModalProps;
      static defaultProps: Partial<GenericModalProps> = { title: { term: 'summary' }, autoClose: false };
      override styleSheet = visitSummaryModalStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          visit: selectors.getCurrentVisit(state),
          nextPatient: selectors.getNextActiveVisit(state)?.patient_data,
          prescriptionCount: selectors.getSavedPrescription(state).length,
          canCharge: canChargeCurrentVisit(args),
        };
      }

      private getSections(): Section[] {
        const { visit, prescriptionCount, canCharge } = this.getState();
        const count = visit?.attachments?.length ?? 0;
        const attachments = this.langTerm(count === 1 ? 'attachment_count_one' : 'attachment_count', { count });
        const [isSigned, isPaid] = [Boolean(visit?.signed_at), Boolean(visit?.has_been_paid)];
        const sections: Section[] = [
          { term: 'health_records', icon: 'health-records', status: this.langTerm('acknowledged'), completed: true },
          { term: 'attachments', icon: 'attachment', status: attachments, completed: true },
          {
            term: 'chart',
            icon: 'flipboard-sidebar',
            status: this.langTerm(isSigned ? 'signed' : 'not_signed'),
            completed: isSigned,
          },
          { term: 'eprescribe', icon: 'rx', status: `${prescriptionCount} ${this.langTerm('ready')}`, completed: true },
        ];
        if (!canCharge) return sections;
        const status = this.langTerm(isPaid ? 'charged' : 'not_charged');
        return [...sections, { term: 'payments', icon: 'currency-dollar', status, completed: isPaid }];
      }

      override getButtons(): DialogButtons {
        const hasNext = Boolean(this.getState('nextPatient'));
        return super.getButtons({
          caption: this.langTerm(hasNext ? 'complete_visit' : 'return_to_waiting_room'),
          testID: 'completeVisit',
          theme: 'default',
          onPress: (press) => this.resolve(hasNext ? 'onComplete' : 'onReturn', 1, press),
        });
      }

      private renderSection({ term, icon, status, completed }: Section): ReactNode {
        const statusStyle = this.style(completed ? 'completed' : 'outstanding');
        return (
          <View key={term} style={this.style('row')}>
            <Icon icon={icon} style={this.style('rowIcon')} />
            <AdvancedText style={this.style('rowCaption')}>{this.langTerm(term)}</AdvancedText>
            <AdvancedText style={statusStyle}>{status}</AdvancedText>
            <Icon icon={completed ? 'check' : 'close'} style={statusStyle} />
          </View>
        );
      }

      override getContent(): ReactNode {
        return this.getSections().map(this.renderSection);
      }
    },
  AlertModal,
);
