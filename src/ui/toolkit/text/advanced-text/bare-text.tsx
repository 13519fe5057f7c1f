import type { ReactNode } from 'react';
import { cloneComponents } from '#/framework/component/elements';
import type { StyleValue } from '#/framework/theme/style';
import { AdvancedText } from './advanced-text';

/** For content that a caller gives and a view draws: a phone fails on a text that stands outside a text view. */
export function wrapBareText(content: ReactNode, style?: StyleValue): ReactNode {
  return cloneComponents(content, {
    cloneElement: (child, _props, index) =>
      (typeof child === 'string' && child !== '') || typeof child === 'number' ? (
        <AdvancedText key={index} style={style}>
          {child}
        </AdvancedText>
      ) : undefined,
  });
}
