import { View } from 'react-native';
import type { SafeArea } from './safe-area';

const NONE = { top: 0, bottom: 0 };

/** A browser keeps the page clear of the system's bars. */
export const safeArea: SafeArea = {
  getInsets: () => NONE,
  onChange: () => () => {},
  paint: () => () => {},
  Frame: ({ children }) => <View style={{ flex: 1 }}>{children}</View>,
};
