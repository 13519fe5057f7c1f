import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import type { HTMLNode } from '#/core/html/html-tree';
import { toSpokenText } from '#/core/html/spoken-text';
import { safeJSONParse } from '#/core/utils/json';
import { get } from '#/core/utils/records';
import { toSystemAddress } from '#/core/verbiage/addresses';
import { type DOMInterceptor, sanitizeTree } from '#/core/verbiage/sanitize';
import { parseTemplate } from '#/core/verbiage/template';
import { getExpressionValues, getTemplateData } from '#/core/verbiage/template-values';
import { clamp } from '#/framework/clamp';
import { webContent } from '#/phone/screen/web-content';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { buildContentPage, GREATEST_HEIGHT } from './content-page';
import { type ContentRules, ICON_RULES, type VerbiageTheme } from './content-rules';
import { verbiageViewStyles } from './verbiage-view-styles';

export type { ContentRules, DOMInterceptor, VerbiageTheme };

export interface VerbiageViewProps extends BaseProps {
  /** HTML, which may hold `!!TEMPLATE_KEYS!!` and `{BRACE:expressions}`. */
  verbiage?: string | null;
  /** Stands in for an empty `verbiage`. */
  alternateText?: string | null;
  /** Plain text, shown in place of all the above. */
  text?: string | null;
  theme?: VerbiageTheme | null;
  /** A selector given here replaces the built-in rule of the same selector. */
  webviewCSS?: ContentRules;
  bodyStyle?: ContentRules;
  /** Further values for brace expressions, each under its name in capitals. */
  data?: object | null;
  domInterceptor?: DOMInterceptor;
  /** As tall as its content, and never scrolling. */
  autoHeight?: boolean;
  scrollEnabled?: boolean;
}

const HEIGHT_BEFORE_MEASURING = 45;
const TITLE_WORDS = 8;

/** Shows a practice's rich text. Nothing in it can run, and its links open outside the app. */
export const VerbiageView = componentFactory(
  'VerbiageView',
  ({ Parent }) =>
    class VerbiageView extends Parent {
      declare readonly props: VerbiageViewProps;
      override styleSheet = verbiageViewStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          ...this.getState({ height: HEIGHT_BEFORE_MEASURING }),
          currentUser: selectors.getCurrentUser(state),
          currentPractice: selectors.getCurrentPractice(state),
          patient: selectors.getCurrentVisitPatient(state),
          visitType: selectors.getCurrentVisitType(state),
        };
      }

      onMessage(text: string): void {
        const posted = get(safeJSONParse(text), 'height');
        if (typeof posted !== 'number') return;
        const height = clamp(posted, 0, GREATEST_HEIGHT);
        if (height !== this.getState('height')) this.setState({ height });
      }

      onAddress(address: string): void {
        const url = toSystemAddress(address);
        if (url) this.runHandler(() => this.openURL(url));
      }

      getThemeCSS(content: string): ContentRules {
        return {
          ...this.styleProp('BUILT_IN_RULES'),
          ...(content.includes('icon-') && ICON_RULES),
          ...this.styleProp('THEME_RULES')[this.props.theme || 'default'],
          ...this.props.webviewCSS,
        };
      }

      /** Names the content for screen readers. As the caption of a field it is the field's name, and so read whole. */
      getTitle(tree: HTMLNode): string {
        const words = toSpokenText(tree).split(' ');
        return (this.context.parentField ? words : words.slice(0, TITLE_WORDS)).join(' ');
      }

      buildPage(): { html: string; title: string } {
        const { verbiage, alternateText, data, domInterceptor, bodyStyle, autoHeight } = this.props;
        const { currentUser: user, currentPractice: practice, patient, visitType } = this.getState();
        const theme = this.getTheme().getThemeProperties();
        const masterContext = this.context.currentMasterLayoutContext;

        // The server may send a verbiage as a number.
        const tree = parseTemplate(String(verbiage || alternateText || ''), {
          theme,
          keys: getTemplateData(patient, visitType),
          names: getExpressionValues({ theme, data, user, practice, masterContext }),
        });
        const content = sanitizeTree(tree, domInterceptor);
        const rules = this.getThemeCSS(content);
        return {
          html: buildContentPage({ content, rules, bodyRules: bodyStyle, measures: autoHeight }),
          title: this.getTitle(tree),
        };
      }

      renderAsHtml(): ReactNode {
        const { autoHeight, scrollEnabled, style, testID } = this.props;
        const { height, ...sources } = this.getState();
        const page = this.memoizeWithCacheID('page', (..._inputs) => this.buildPage(), [
          this.props,
          this.getTheme().getThemeProperties(),
          ...Object.values(sources),
        ]);
        return (
          <webContent.View
            {...page}
            testID={testID}
            scrollEnabled={autoHeight ? false : scrollEnabled}
            style={this.style('webview', !autoHeight && 'scrollingWebview', style, autoHeight ? { height } : null)}
            onMessage={this.onMessage}
            onAddress={this.onAddress}
          />
        );
      }

      renderAsText(): ReactNode {
        const { text, style, testID } = this.props;
        return (
          <View style={this.style(style)} testID={testID}>
            <AdvancedText style={this.style('textViewStyle')}>{text}</AdvancedText>
          </View>
        );
      }

      override render(): ReactNode {
        return this.props.text ? this.renderAsText() : this.renderAsHtml();
      }
    },
);
