import type { ReactElement } from 'react';
import { mixinFactoryFor } from '#/component/component-factory';
import type { HeaderBarProps } from '#/ui/frame/header-bar/header-bar';
import { Button } from '#/ui/toolkit/buttons/button/button';

interface Page {
  renderPageHeaderBar(overrides?: HeaderBarProps): ReactElement | null;
}

/** A guest came by a link, and has nothing to go back to. Somebody else, on whose phone it was opened, has. */
export const GuestPage = mixinFactoryFor<Page>()(
  'GuestPage',
  ({ Parent }) =>
    class GuestPage extends Parent {
      override renderPageHeaderBar(): ReactElement | null {
        return super.renderPageHeaderBar({ back: false });
      }

      /** Leads back into their call, or home. The link's visit may have taken the place of theirs. */
      async resumeSession(): Promise<void> {
        const { multiDispatch, actions } = this.getStore();
        void multiDispatch([actions.resetSessionVisit(), actions.updateUIIntentParams({})]);
        await this.getApp().login({ withCookie: true });
      }

      /** For whoever is signed in. */
      renderCancelButton(): ReactElement {
        return (
          <Button
            type="link"
            eventID="cancelJoin"
            caption={this.langTerm('cancel')}
            disabled={this.isWaiting()}
            onPress={this.resumeSession}
          />
        );
      }
    },
);
