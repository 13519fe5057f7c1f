import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import { isVisitComplete } from '#/core/domain/visit-states';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { PanelBase } from '#/ui/toolkit/layout/panel-base/panel-base';
import { panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';
import { TextChat } from '../text-chat/text-chat';

export const chatPanelStyles = ombrixStyleFactory(
  (theme) => ({
    // One's own words stand in white bubbles.
    container: { paddingBottom: 0.75 * theme.DEFAULT_PADDING, backgroundColor: theme.GREY01_COLOR },
  }),
  panelBaseStyles,
);

/** The visit's chat; once the visit is over, what was written in it. */
export const ChatPanel = componentFactory(
  'ChatPanel',
  ({ Parent }) =>
    class ChatPanel extends Parent {
      override styleSheet = chatPanelStyles;

      override render(): ReactNode {
        return super.render(<TextChat viewOnly={isVisitComplete(this.getState('visit'))} />);
      }
    },
  PanelBase,
);
