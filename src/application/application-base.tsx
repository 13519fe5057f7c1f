import type { ReactNode } from 'react';
import type { FocusRequest } from '#/component/application-services';
import { componentFactory } from '#/component/component-factory';
import { findAllComponentReferences } from '#/framework/component/registry';
import { ModalManager } from '#/ui/toolkit/overlays/modal-manager/modal-manager';
import { ModalStackHandler } from '#/ui/toolkit/overlays/modal-stack-handler';
import { Overlay } from '#/ui/toolkit/overlays/overlay/overlay';
import { Tooltip } from '#/ui/toolkit/overlays/tooltip/tooltip';
import { TooltipStackHandler } from '#/ui/toolkit/overlays/tooltip-stack-handler';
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
