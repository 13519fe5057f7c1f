import type { ReactNode } from 'react';
import { Application } from '#/app/application/application';
import { Button } from '#/app/components/button/button';
import { ContainerView } from '#/app/components/container-view/container-view';
import { PageHeader } from '#/app/components/page-header/page-header';
import { pageFactory } from '#/app/pages/page-factory';
import { launcher } from '#/phone/launch';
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
