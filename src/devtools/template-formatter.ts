export interface TemplatePart {
  /** Whether the part's text is complete. */
  validator(text: string): boolean;
  /** A complete part is left without typing its separator. */
  autoNext?: boolean;
  /** The separator was typed: answers the part's final text, or false to stay in it. */
  onNext?(text: string): string | false;
}

/** Makes a function that lays typed digits into a template such as "{month}/{day}". Any other key asks for the next part. */
export function generateFormatter(template: string, parts: Record<string, TemplatePart>): (typed: string) => string {
  const slots = [...template.matchAll(/\{(\w+)\}([^{]*)/g)].map(([, name = '', separator = '']) => ({
    part: parts[name],
    separator,
  }));

  return (typed) => {
    let position = 0;
    let closed = '';
    let open = '';
    const close = (text: string) => {
      closed += text + (slots[position++]?.separator ?? '');
      open = '';
    };

    for (const key of typed) {
      const part = slots[position]?.part;
      if (!part) break;
      if (/\d/.test(key)) {
        // Only now, so that a separator which was deleted stays deleted.
        if (part.autoNext && part.validator(open)) close(open);
        if (slots[position]) open += key;
      } else {
        const text = part.onNext ? part.onNext(open) : open;
        if (text !== false && part.validator(text)) close(text);
      }
    }
    return closed + open;
  };
}
