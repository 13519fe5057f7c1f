import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import type { HTMLNode } from '#/core/html/html-tree';
import type { StyleValue } from '#/framework/theme/style';
import { VerbiageView } from '#/ui/toolkit/text/verbiage-view/verbiage-view';
import { helpFragmentStyles } from './help-fragment-styles';
import { buildHelpTemplate } from './help-template';

export interface HelpFragmentProps extends BaseProps {
  containerStyle?: StyleValue;
}

/** Practices write their help for the web site too, whose buttons are `md-button` elements. */
function buttonToLink(node: HTMLNode): HTMLNode {
  if (node.name === 'md-button') {
    node.name = 'a';
    delete node.attributes.style;
  }
  return node;
}

function buildCSS(width: number) {
  const column = { display: 'flex', flexDirection: 'column' } as const;
  return {
    'html,body,*': { textAlign: 'center', verticalAlign: 'middle' },
    'div,form': column,
    '#content-root': {
      ...column,
      flexGrow: 0,
      alignItems: 'center',
      justifyContent: 'center',
      alignSelf: 'center',
      width,
      maxWidth: '100%',
      margin: '0 auto',
    },
  } as const;
}

/** The practice's own help text, or else the ways to reach support. */
export const HelpFragment = componentFactory(
  'HelpFragment',
  ({ Parent }) =>
    class HelpFragment extends Parent {
      declare readonly props: HelpFragmentProps;
      override styleSheet = helpFragmentStyles;

      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          ownHelp: args.selectors.getPracticeVerbiageValue(args.state, 'help', ''),
        };
      }

      override render(): ReactNode {
        return (
          <View style={this.style('container', this.props.containerStyle)}>
            <VerbiageView
              theme="help"
              verbiage={this.getState('ownHelp') || this.memoize(buildHelpTemplate, this.getCurrentLocale())}
              webviewCSS={this.memoize(buildCSS, this.styleProp('ROOT_ELEMENT_WIDTH'))}
              domInterceptor={buttonToLink}
              scrollEnabled
              // A dialog is as high as its content, and scrolls by itself.
              autoHeight={this.context.currentMasterLayoutContext === 'modal'}
              style={this.style('htmlView', this.props.style)}
            />
          </View>
        );
      }
    },
);
