import type { ReactNode } from 'react';
import { View } from 'react-native';
import { AttachmentsFragment } from '#/app/components/attachments-fragment/attachments-fragment';
import { PanelBase } from '#/app/components/panel-base/panel-base';
import { componentFactory } from '#/core/component/component-factory';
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
