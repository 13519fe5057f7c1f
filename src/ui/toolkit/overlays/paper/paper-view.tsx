import { Pressable, StyleSheet } from 'react-native';
import { Coverable } from '#/ui/toolkit/layout/coverable/coverable';
import { isPaperReady, type PaperElementProps } from './paper-props';

const HIDDEN = { display: 'none' } as const;
const ANCHORED = { position: 'absolute', top: 0, left: 0, maxWidth: '100%' } as const;

/** A paper's content as the overlay draws it. */
export function PaperView(props: PaperElementProps) {
  const { anchor, position, isCovered, style, pointerEvents, testID, children } = props;
  const isReady = isPaperReady(props);
  if (!anchor) {
    return (
      <Coverable
        isCovered={isCovered}
        style={[style, !isReady && HIDDEN]}
        pointerEvents={pointerEvents}
        testID={testID}
      >
        {children}
      </Coverable>
    );
  }

  // Moved by a transform, since `left` would narrow the room and so change the size that was measured.
  const transform = [{ translateX: position?.x ?? 0 }, { translateY: position?.y ?? 0 }];
  const closesOnPressOutside = isReady && props.autoClose !== false && pointerEvents !== 'none';
  return (
    <>
      {closesOnPressOutside && (
        <Pressable
          style={StyleSheet.absoluteFill}
          accessible={false}
          tabIndex={-1}
          testID="popup-backdrop"
          onPress={props.onPressOutside}
        />
      )}
      <Coverable
        isCovered={isCovered || !isReady}
        style={[ANCHORED, style, { transform }, !isReady && { opacity: 0 }]}
        pointerEvents={isReady ? pointerEvents : 'none'}
        testID={testID}
        onLayout={props.onLayout}
      >
        {children}
      </Coverable>
    </>
  );
}
