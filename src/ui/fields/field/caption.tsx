import type { ReactNode } from 'react';
import { isRecord, noe } from '#/core/utils/records';
import { isPrimitive, type Primitive } from '#/core/utils/values';
import type { StyleValue } from '#/framework/theme/style';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';

export type Caption = ReactNode | (() => ReactNode);

export interface CaptionOptions {
  /** The component's `caption` property unless given. */
  caption?: Caption;
  /** Stands in for an empty caption. */
  defaultValue?: Caption;
  style?: StyleValue;
  /** False gives a text caption as trimmed text. */
  asElement?: boolean;
}

/** What a component shows for a caption: `getCaption.call(this, { style })`. A view is returned as it is. */
export function getCaption(
  this: { props: { caption?: Caption } },
  captionOrOptions?: Primitive | CaptionOptions | null,
  fallback?: Caption,
): ReactNode {
  const options: CaptionOptions = isRecord(captionOrOptions) ? captionOrOptions : {};
  const { style, asElement = true, defaultValue = fallback } = options;
  const resolve = (caption: Caption) => (typeof caption === 'function' ? caption.call(this) : caption);

  const own = resolve(isPrimitive(captionOrOptions) ? captionOrOptions : (options.caption ?? this.props.caption));
  const caption = noe(own) ? resolve(defaultValue) : own;
  if (!isPrimitive(caption)) return caption;
  return asElement ? <AdvancedText style={style}>{String(caption)}</AdvancedText> : String(caption).trim();
}
