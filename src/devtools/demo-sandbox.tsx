import type { ReactNode } from 'react';
import type { ComponentContext } from '#/component/component-context';
import { componentFactory } from '#/component/component-factory';
import type { TraitableRecord } from '#/core/records/traitable';
import { DataStore } from '#/store/data-store';
import { ModalManager } from '#/ui/toolkit/overlays/modal-manager/modal-manager';
import { ModalStackHandler } from '#/ui/toolkit/overlays/modal-stack-handler';
import { TEST_INSURED_PATIENT, TEST_INSURED_RECORD } from './fixtures/test-insurance';
import { TEST_APPOINTMENT_PROVIDER } from './fixtures/test-visits';
import { makeSandboxedApplication } from './sandboxed-application';

const isOfPractice = ({ owner_type }: TraitableRecord) => owner_type === 'Practice';

/**
 * The demos draw real components, and a link can open them on a phone that is signed in. In here they find a store of
 * their own with only a sample provider and patient in it, and an application that reaches neither the account nor the session.
 */
export const DemoSandbox = componentFactory(
  'DemoSandbox',
  ({ Parent }) =>
    class DemoSandbox extends Parent {
      private readonly ownStore = new DataStore();
      private readonly ownApplication = makeSandboxedApplication(this.getApp(), this.ownStore);

      /** The practice's preferences and texts decide what many components show, so it comes along. */
      override construct(): void {
        super.construct();
        void this.ownStore.multiDispatchUpdate({
          data: { users: [TEST_APPOINTMENT_PROVIDER, TEST_INSURED_PATIENT], phi: [TEST_INSURED_RECORD] },
        });
        const { state, selectors } = this.getStore((record) => record);
        const practice = selectors.getCurrentPractice(state);
        if (!practice) return;
        void this.ownStore.multiDispatchUpdate({
          data: {
            practices: [practice],
            preferences: selectors.getAllPreferences(state).filter(isOfPractice),
            verbiages: selectors.getAllVerbiages(state).filter(isOfPractice),
            session: { currentPracticeID: practice.id },
          },
        });
      }

      override provideContext(): ComponentContext {
        return {
          ...super.provideContext(),
          store: this.ownStore,
          application: this.ownApplication,
          modalContext: this,
        };
      }

      override render(children?: ReactNode): ReactNode {
        return (
          <>
            {this.getChildren(children)}
            <ModalManager modals={this.getModals()} />
          </>
        );
      }
    },
  { mixins: [ModalStackHandler] },
);
