import type { ReactElement } from 'react';
import { mixinFactoryFor } from '#/component/component-factory';
import type { HeaderBarProps } from '#/ui/frame/header-bar/header-bar';

interface Page {
  renderPageHeaderBar(overrides?: HeaderBarProps): ReactElement | null;
}

/** A guest came by a link, and has nothing to go back to. */
export const GuestPage = mixinFactoryFor<Page>()(
  'GuestPage',
  ({ Parent }) =>
    class GuestPage extends Parent {
      override renderPageHeaderBar(): ReactElement | null {
        return super.renderPageHeaderBar({ back: false });
      }
    },
);
