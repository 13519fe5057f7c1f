import { type ComponentType, type ReactNode, useSyncExternalStore } from 'react';
import { Platform, View } from 'react-native';
import { type EdgeInsets, initialWindowMetrics, SafeAreaListener } from 'react-native-safe-area-context';

interface Insets {
  top: number;
  bottom: number;
}

/** Keeps the app clear of the strips of the window that the system's bars and the camera cover. */
export interface SafeArea {
  /** The heights of the strips. They change when a phone is folded, say, or its window is split. */
  getInsets(): Insets;
  /** Tells of each change until the returned function is called. */
  onChange(listener: () => void): () => void;
  /** Colours the strips until the returned function is called. Otherwise they are white. */
  paint(color: string): () => void;
  /** Stands around the whole app. */
  Frame: ComponentType<{ children: ReactNode }>;
}

function createVariable<Value>(value: Value) {
  const listeners = new Set<() => void>();
  return {
    get: () => value,
    set(next: Value): void {
      value = next;
      for (const listener of listeners) listener();
    },
    listen(listener: () => void): () => void {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  };
}

function toInsets({ top = 0, bottom = 0 }: Partial<EdgeInsets> = {}): Insets {
  // On iOS the headers reach under the notch and make room for it themselves.
  return { top: Platform.OS === 'ios' ? 0 : top, bottom };
}

// The first drawing may come before the window knows them.
const insets = createVariable(toInsets(initialWindowMetrics?.insets));
const paint = createVariable<string | undefined>(undefined);

function follow(measured: { insets: EdgeInsets }): void {
  const [former, next] = [insets.get(), toInsets(measured.insets)];
  if (next.top !== former.top || next.bottom !== former.bottom) insets.set(next);
}

export const safeArea: SafeArea = {
  getInsets: insets.get,
  onChange: insets.listen,
  paint(color) {
    paint.set(color);
    return () => paint.set(undefined);
  },
  Frame({ children }) {
    const { top, bottom } = useSyncExternalStore(insets.listen, insets.get);
    const backgroundColor = useSyncExternalStore(paint.listen, paint.get);
    return (
      <SafeAreaListener style={{ backgroundColor }} onChange={follow}>
        <View style={{ flex: 1, marginTop: top, marginBottom: bottom }}>{children}</View>
      </SafeAreaListener>
    );
  },
};
