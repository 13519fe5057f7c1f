import type { ReactNode } from 'react';
import { REQUEST_FLOWS } from '#/component/route-names';
import type { ResolveArgs } from '#/component/store-binding';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { CreditCardPanel } from '../credit-card-panel/credit-card-panel';
import { creditCardNavigation } from './credit-card-entries';

/** The card that pays for a patient's visits: in the account, on the way to a visit, and after one was refused. */
export const CreditCardPage = pageFactory(
  'CreditCardPage',
  { navigation: creditCardNavigation },
  ({ Parent }) =>
    class CreditCardPage extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        // A guarantor may hold a dependent's visit without acting as that dependent.
        const userID = this.isCurrentFlow('account')
          ? selectors.getCurrentUserID(state)
          : selectors.getCurrentVisitPatient(state)?.id;
        return { ...super.resolveState(args), userID, subject: selectors.getUser(state, userID) };
      }

      override componentMounted(): void {
        super.componentMounted();
        if (this.isPreAuthFlow()) this.showToastError(this.langTerm('card_authorization_error'));
      }

      isVisitFlow(): boolean {
        return this.isCurrentFlow(REQUEST_FLOWS);
      }

      isPreAuthFlow(): boolean {
        return this.isCurrentFlow('preAuth');
      }

      onSaveHandler(): unknown {
        if (this.isVisitFlow()) return this.navigateNext();
        if (!this.isPreAuthFlow()) return undefined;
        return this.canNavigateBack() ? this.navigateBack() : this.navigateNext();
      }

      onContinue(): Promise<unknown> {
        return this.navigateNext();
      }

      override render(): ReactNode {
        const { userID } = this.getState();
        return super.render(
          <ContainerView layoutContext="main">
            <CreditCardPanel
              key={userID}
              userID={userID}
              onSave={this.onSaveHandler}
              onContinue={this.isVisitFlow() ? this.onContinue : undefined}
            />
          </ContainerView>,
        );
      }
    },
);
