import type { ReactNode } from 'react';
import { Application } from '#/application/application';
import { launcher } from '#/phone/device/launch';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';
import { WatchedStore } from './watched-store';

const ROWS = Array.from({ length: 30 }, (_, index) => `Row ${index + 1}`);

for (const name of ['HelpPage', 'SettingsPage'] as const) {
  pageFactory(
    name,
    { navigation: { debug: { title: name, authorizationRequired: false, next: { page: 'SettingsPage' } } } },
    ({ Parent }) =>
      class extends Parent {
        override render(): ReactNode {
          return super.render(
            <ContainerView layoutContext="main">
              <PageHeader {...this.getPageHeaderProps()} />
              <Button caption="Next" onPress={() => this.navigateNext()} />
              {ROWS.map((caption) => (
                <Button key={caption} caption={caption} />
              ))}
            </ContainerView>,
          );
        }
      },
  );
}

const store = new WatchedStore();

launcher.launch('Navigation', () => <Application store={store} defaultRoute={{ flow: 'debug', page: 'HelpPage' }} />);
