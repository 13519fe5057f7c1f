import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { safeJSONParse } from '#/core/utils/json';
import { get } from '#/core/utils/records';
import { toSystemAddress } from '#/core/verbiage/addresses';
import { webContent } from '#/phone/screen/web-content';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { buildEditorPage } from './editor-page';
import { htmlEditorStyles } from './html-editor-styles';

export interface HTMLEditorProps extends BaseProps {
  /** HTML to begin with. A later change replaces what the editor holds. */
  value?: string | null;
  /** What screen readers call the text. */
  title?: string;
  autoHeight?: boolean;
  scrollEnabled?: boolean;
  /** The editor holds the content, so `value()` answers. */
  onReady?: () => unknown;
  onChange?: (html: string) => unknown;
}

/** Lets a person write formatted text. Its owner reads it with `value()`. */
export const HTMLEditor = componentFactory(
  'HTMLEditor',
  ({ Parent }) =>
    class HTMLEditor extends Parent {
      declare readonly props: HTMLEditorProps;
      override styleSheet = htmlEditorStyles;
      /** As the page posted it last; nothing until it holds the content. */
      private html: string | undefined;

      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          ...this.getState({ content: this.props.value ?? '', load: 0, editorReady: false }),
        };
      }

      onPropUpdated_value(value: HTMLEditorProps['value'], _old: unknown, initial: boolean): void {
        if (!initial) this.value(value ?? '');
      }

      onMessage(text: string): void {
        const html = get(safeJSONParse(text), 'html');
        if (typeof html !== 'string') return;
        this.html = html;
        if (this.getState('editorReady')) {
          this.callProvidedCallback('onChange', html);
          return;
        }
        this.setState({ editorReady: true });
        this.callProvidedCallback('onReady');
      }

      /** A link in the text opens outside the app. */
      onAddress(address: string): void {
        const url = toSystemAddress(address);
        if (url && /^https?:/i.test(url)) this.runHandler(() => this.openURL(url));
      }

      /** Reads the text as HTML, or replaces it. Nothing as long as the editor does not hold its content. */
      value(content?: string): string | undefined {
        if (content === undefined) return this.html;
        this.html = undefined;
        this.setState(({ load }) => ({ content, load: load + 1, editorReady: false }));
        return content;
      }

      override render(): ReactNode {
        const { style, testID, title = '', autoHeight, scrollEnabled } = this.props;
        const { content, load, editorReady } = this.getState();
        const color = this.styleProp('MAIN_COLOR');
        const html = this.memoizeWithCacheID(
          'page',
          // In another language the page is a new one, which must not lose what has been written.
          (..._inputs) =>
            buildEditorPage({
              content: this.html ?? content,
              load,
              title,
              color,
              translate: (term) => this.langTerm(term),
            }),
          [content, load, title, color, this.getCurrentLocale()],
        );
        return (
          <View style={this.style('container', style)} testID={testID}>
            <webContent.View
              html={html}
              title={title}
              scrollEnabled={autoHeight ? false : scrollEnabled}
              style={this.style('webview', !editorReady && 'webviewHidden')}
              onMessage={this.onMessage}
              onAddress={this.onAddress}
            />
            {!editorReady && <LoadingSpinner size="large" containerStyle={this.style('loadingSpinner')} />}
          </View>
        );
      }
    },
);
