import { act } from '@testing-library/react-native';
import { createRef, type ReactElement, type ReactNode } from 'react';
import type { ComponentContext } from '#/component/component-context';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { ModalCloser } from '#/component/modal-context';
import type { InstanceOf } from '#/framework/component/types';
import { ModalManager } from '#/ui/toolkit/overlays/modal-manager/modal-manager';
import { ModalStackHandler } from '#/ui/toolkit/overlays/modal-stack-handler';
import { Overlay } from '#/ui/toolkit/overlays/overlay/overlay';
import { type RenderOptions, renderComponent } from './render';

const ModalHost = componentFactory(
  'ModalHost',
  ({ Parent }) =>
    class ModalHost extends Parent {
      declare readonly props: ComponentProps;

      /**
       * This sits below the context of `renderComponent`, whose `modalContext` is the application,
       * and so takes its place for the element.
       */
      override provideContext(): ComponentContext {
        return { modalContext: this };
      }

      override render(): ReactNode {
        return (
          <Overlay>
            {this.props.children}
            <ModalManager modals={this.getModals()} />
          </Overlay>
        );
      }
    },
  { mixins: [ModalStackHandler] },
);

/** As `renderComponent`, but the modals that the element opens are really drawn. `stack` holds them. */
export function renderWithModals(element?: ReactElement, options?: RenderOptions) {
  const host = createRef<InstanceOf<typeof ModalHost>>();
  const view = renderComponent(<ModalHost ref={host}>{element}</ModalHost>, options);
  const stack = host.current;
  if (!stack) throw new Error('The modal host was not drawn');

  // The push runs inside `act`, so the modal is drawn by the time the closer arrives.
  const openModal = async (modal: ReactElement): Promise<ModalCloser> => act(async () => stack.pushModal(modal));

  return { ...view, stack, openModal };
}
