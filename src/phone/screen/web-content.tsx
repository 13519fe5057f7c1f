/*
 * Shows a page in a native WebView and keeps that page in place. Links and forms caught by the
 * bridge script arrive as messages, which `receiveFromPage` sorts. Loads that reach the WebView
 * itself meet two handlers instead: both let the page's own address pass and hand any other to
 * `onAddress`.
 */
import { useMemo, useRef } from 'react';
import { View } from 'react-native';
import { WebView, type WebViewNavigation } from 'react-native-webview';
import { createBridgeScript, receiveFromPage, type WebContent, type WebContentProps } from './web-content-bridge';

/** With a narrower list the library would open the other addresses itself, unchecked. */
const ASK_FOR_EVERY_ADDRESS = ['*'];
const NO_INSETS = { top: 0, right: 0, bottom: 0, left: 0 };
const TRANSPARENT = { backgroundColor: 'transparent' };

const isOwnPage = (address: string) => !address || /^(about|data):/i.test(address);

function WebContentView(props: WebContentProps) {
  const { html, title, scrollEnabled = true, style, testID, onAddress } = props;
  const webView = useRef<WebView>(null);
  // The object stays the same while `html` does, so that a render for another reason doesn't hand
  // the WebView a new source.
  const source = useMemo(() => ({ html, baseUrl: 'about:blank' }), [html]);

  function onShouldStartLoadWithRequest({ url }: { url: string }): boolean {
    if (isOwnPage(url)) return true;
    onAddress?.(url);
    return false;
  }

  // Android goes ahead with a load when the question above is not answered in time.
  function onNavigationStateChange({ url }: WebViewNavigation): void {
    if (isOwnPage(url)) return;
    // At this point the load has already begun, so it has to be stopped rather than refused.
    webView.current?.stopLoading();
    onAddress?.(url);
  }

  return (
    <View style={style} testID={testID}>
      <WebView
        ref={webView}
        source={source}
        aria-label={title}
        style={TRANSPARENT}
        originWhitelist={ASK_FOR_EVERY_ADDRESS}
        setSupportMultipleWindows={false}
        textZoom={100}
        dataDetectorTypes={['none']}
        scalesPageToFit={false}
        contentInset={NO_INSETS}
        automaticallyAdjustContentInsets={false}
        scrollEnabled={scrollEnabled}
        nestedScrollEnabled={scrollEnabled}
        showsVerticalScrollIndicator={scrollEnabled}
        onShouldStartLoadWithRequest={onShouldStartLoadWithRequest}
        onNavigationStateChange={onNavigationStateChange}
        onMessage={(event) => receiveFromPage(event.nativeEvent.data, props)}
      />
    </View>
  );
}

export const webContent: WebContent = {
  View: WebContentView,
  bridgeScript: createBridgeScript('function (text) { window.ReactNativeWebView.postMessage(text); }'),
};
