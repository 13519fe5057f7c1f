import { registerRootComponent } from 'expo';
import type { ComponentType } from 'react';
import { AppRegistry } from 'react-native';

export interface Launcher {
  launch(name: string, Root: ComponentType): void;
}

export const launcher: Launcher = {
  launch(name, Root) {
    AppRegistry.registerComponent(name, () => Root);
    // The generated native project asks for the component under Expo's own name.
    registerRootComponent(Root);
  },
};
