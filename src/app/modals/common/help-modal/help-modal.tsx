/*
 * A generic modal with the help fragment as its content, its own style sheet and its own
 * accessible name.
 */
import type { ReactNode } from 'react';
import type { ViewProps } from 'react-native';
import { HelpFragment } from '#/app/components/help-fragment/help-fragment';
import { GenericModal } from '#/app/modals/generic-modal/generic-modal';
import { componentFactory } from '#/core/component/component-factory';
import { helpModalStyles } from './help-modal-styles';

export const HelpModal = componentFactory(
  'HelpModal',
  ({ Parent }) =>
    class HelpModal extends Parent {
      override styleSheet = helpModalStyles;

      override getDialogAttributes(): ViewProps {
        // The spread comes first so that both labels here win. `aria-labelledby` has to be
        // cleared, as it takes precedence over `aria-label`.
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
