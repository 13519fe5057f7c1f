import { act } from '@testing-library/react-native';
import { createRef, type ReactElement, type ReactNode } from 'react';
import { ModalManager } from '#/app/components/modal-manager/modal-manager';
import { Overlay } from '#/app/components/overlay/overlay';
import type { ComponentContext } from '#/core/component/component-context';
import { componentFactory } from '#/core/component/component-factory';
import type { ComponentProps } from '#/core/component/component-props';
import type { ModalCloser } from '#/core/component/modal-context';
import type { InstanceOf } from '#/framework/component/types';
import { ModalStackHandler } from '#/mixins/modal-stack-handler';
import { type RenderOptions, renderComponent } from './render';

const ModalHost = componentFactory(
  'ModalHost',
  ({ Parent }) =>
    class ModalHost extends Parent {
      declare readonly props: ComponentProps;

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

  const openModal = async (modal: ReactElement): Promise<ModalCloser> => act(async () => stack.pushModal(modal));

  return { ...view, stack, openModal };
}
