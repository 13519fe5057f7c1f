import { useEffectEvent, useLayoutEffect, useRef } from 'react';
import { View } from 'react-native';
import { createBridgeScript, receiveFromPage, type WebContent, type WebContentProps } from './web-content-bridge';

/** Never `allow-same-origin`: with it the page could read the app's storage. */
const SANDBOX = 'allow-scripts allow-forms';
const FILL = { position: 'absolute', width: '100%', height: '100%', border: 0 } as const;

function WebContentView(props: WebContentProps) {
  const { html, title, scrollEnabled = true, style, testID } = props;
  const frame = useRef<HTMLIFrameElement>(null);

  const onWindowMessage = useEffectEvent((event: MessageEvent) => {
    if (event.source && event.source === frame.current?.contentWindow) receiveFromPage(event.data, props);
  });
  useLayoutEffect(() => {
    const listener = (event: MessageEvent) => onWindowMessage(event);
    window.addEventListener('message', listener);
    return () => window.removeEventListener('message', listener);
  }, []);

  return (
    <View style={style} testID={testID}>
      <iframe
        // A new frame for a new page: loading into the old one would add a step to the browser's history.
        key={html}
        ref={frame}
        title={title}
        srcDoc={html}
        sandbox={SANDBOX}
        referrerPolicy="no-referrer"
        scrolling={scrollEnabled ? undefined : 'no'}
        style={FILL}
      />
    </View>
  );
}

export const webContent: WebContent = {
  View: WebContentView,
  bridgeScript: createBridgeScript("function (text) { parent.postMessage(text, '*'); }"),
};
