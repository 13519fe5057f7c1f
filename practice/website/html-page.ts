export interface Page {
  title: string;
  /** Plain texts. */
  paragraphs: string[];
}

const escapeText = (text: string) => text.replace(/[&<>]/g, (character) => `&#${character.charCodeAt(0)};`);

/** Everything is escaped: the pages share their origin with the app, and practices choose their own names. */
export function toHTML({ title, paragraphs }: Page): string {
  return `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${escapeText(title)}</title>
<body style="font: 17px/1.5 sans-serif; max-width: 32em; margin: 0 auto; padding: 24px">
<h1>${escapeText(title)}</h1>
${paragraphs.map((text) => `<p>${escapeText(text)}</p>`).join('\n')}
</html>`;
}
