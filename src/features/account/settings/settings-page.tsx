import type { ReactNode } from 'react';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { OwnAccount } from '#/ui/people/own-account';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { SettingsPanel } from './settings-panel';

export const SettingsPage = pageFactory(
  'SettingsPage',
  {
    mixins: [OwnAccount],
    navigation: {
      account: {
        area: 'account',
        title: { term: 'settings' },
        sideMenuItem: ({ isFlow, isPatient }) =>
          !isFlow('enrollment') && { order: isPatient ? 60 : 50, icon: 'settings' },
      },
    },
  },
  ({ Parent }) =>
    class SettingsPage extends Parent {
      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            <SettingsPanel />
          </ContainerView>,
        );
      }
    },
);
