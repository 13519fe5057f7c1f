/** Packs the scripts of the rich-text editor into assets/editor.json. Run it after an update of their packages. */
import { createHash } from 'node:crypto';
import { readFileSync, writeFileSync } from 'node:fs';

const FILES = {
  'squire.js': 'node_modules/squire-rte/dist/squire.js',
  'purify.js': 'node_modules/dompurify/dist/purify.min.js',
};

/** They run inside a page, where these texts would end the script, or keep it from ending. */
function toInlineScript(source: string): string {
  return source
    .replace(/\n\/\/# sourceMappingURL=.*/g, '')
    .replaceAll('</script', '<\\/script')
    .replaceAll('<!--', '<\\!--')
    .trim();
}

const entries = Object.entries(FILES).map(([name, path]) => {
  const file = Buffer.from(toInlineScript(readFileSync(path, 'utf8')));
  const hash = createHash('md5').update(file).digest('hex');
  return [name, { hash, uri: `data:text/javascript;base64,${file.toString('base64')}` }];
});
writeFileSync('assets/editor.json', `${JSON.stringify(Object.fromEntries(entries), null, 2)}\n`);
