import type { ReactNode } from 'react';
import type { ViewProps } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { HelpFragment } from '#/ui/frame/help-fragment/help-fragment';
import { GenericModal } from '#/ui/toolkit/dialogs/generic-modal/generic-modal';
import { helpModalStyles } from './help-modal-styles';

export const HelpModal = componentFactory(
  'HelpModal',
  ({ Parent }) =>
    class HelpModal extends Parent {
      override styleSheet = helpModalStyles;

      override getDialogAttributes(): ViewProps {
        return {
          ...super.getDialogAttributes(),
          'aria-labelledby': undefined,
          'aria-label': this.langTerm('help', '{^term}'),
        };
      }

      override getContent(): ReactNode {
        return <HelpFragment />;
      }
    },
  GenericModal,
);
