import { createRef, type ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { Stack } from '#/devtools/demo-layout';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { type MenuEntry, PopupMenu } from '#/ui/toolkit/overlays/popup-menu/popup-menu';

const ENTRIES: MenuEntry[] = [
  { caption: 'Take a picture', icon: 'camera' },
  { caption: 'Send a message', icon: 'chat-bubble' },
  { caption: 'Not now', icon: 'clock', disabled: true },
];

const MenuButton = componentFactory(
  'MenuButton',
  ({ Parent }) =>
    class MenuButton extends Parent {
      private readonly anchor = createRef<View>();

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState({ isOpen: false }) };
      }

      override render(): ReactNode {
        return (
          <View ref={this.anchor} collapsable={false}>
            <Button caption="Open Menu" onPress={() => this.setState({ isOpen: true })} />
            {this.getState('isOpen') && (
              <PopupMenu
                renderInline={false}
                hasArrow
                anchor={this.anchor.current}
                anchorPosition={{ left: 'left', top: 'bottom' }}
                items={ENTRIES}
                onClose={() => this.setState({ isOpen: false })}
              />
            )}
          </View>
        );
      }
    },
);

export const renderPopupMenuDemo: DemoRenderer = () => (
  <Stack>
    <PopupMenu items={ENTRIES} />
    <MenuButton />
  </Stack>
);
