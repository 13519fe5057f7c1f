import type { ReactNode } from 'react';
import { ModalManager } from '#/app/components/modal-manager/modal-manager';
import { Overlay } from '#/app/components/overlay/overlay';
import { Tooltip } from '#/app/components/tooltip/tooltip';
import type { FocusRequest } from '#/core/component/application-services';
import { componentFactory } from '#/core/component/component-factory';
import { findAllComponentReferences } from '#/framework/component/registry';
import { ModalStackHandler } from '#/mixins/modal-stack-handler';
import { TooltipStackHandler } from '#/mixins/tooltip-stack-handler';
import type { ApplicationProps } from './application-props';
import { findNextInFocusOrder } from './focus-order';

/** The place where modals and tooltips live, and the arbiter of the focus order. */
export const QVApplication = componentFactory(
  'QVApplication',
  ({ Parent }) =>
    class QVApplication extends Parent {
      declare readonly props: ApplicationProps;

      /** Moves the focus on from a component, which loses it whether or not there is a next one. */
      focusNextComponent({ event, reverseOrder = false, focussedComponent, components }: FocusRequest): void {
        const context = components ?? focussedComponent?.getFocusableContext();
        focussedComponent?.blur();
        const candidates = findAllComponentReferences('canReceiveFocus', true, context);
        const next = findNextInFocusOrder(candidates, focussedComponent, reverseOrder);
        if (!next) return;
        event?.preventDefault?.();
        next.focus(reverseOrder);
      }

      override render(children?: ReactNode): ReactNode {
        return (
          <Overlay>
            {children}
            <ModalManager modals={this.getModals()} />
            {this.getTooltips().map((tooltip) => (
              <Tooltip key={tooltip.id} {...tooltip} />
            ))}
          </Overlay>
        );
      }
    },
  { mixins: [ModalStackHandler, TooltipStackHandler] },
);
