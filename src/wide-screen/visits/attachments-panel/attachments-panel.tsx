import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { PanelBase } from '#/ui/toolkit/layout/panel-base/panel-base';
import { AttachmentsFragment } from '#/ui/visits/attachments-fragment/attachments-fragment';
import { attachmentsPanelStyles } from './attachments-panel-styles';

/** Adds pictures to the current visit. */
export const AttachmentsPanel = componentFactory(
  'AttachmentsPanel',
  ({ Parent }) =>
    class AttachmentsPanel extends Parent {
      override styleSheet = attachmentsPanelStyles;

      override render(): ReactNode {
        return super.render(
          <View style={this.style('attachments')}>
            <AttachmentsFragment />
          </View>,
        );
      }
    },
  PanelBase,
);
