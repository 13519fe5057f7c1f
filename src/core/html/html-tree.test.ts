/*
 * Checks that markup survives parsing and writing, that the tree's setters replace content, and
 * that `convertHTML` walks from the leaves up.
 */
import { convertHTML, parseHTML } from './html-tree';

// The last row closes an element at its slash, ignores a stray closing tag and ends an open one
// with the text.
it.each([
  ['<P>a<br>b</P>', '<p>a<br>b</p>'],
  ['&lt;b&gt;&nbsp;&amp;', '&lt;b&gt;&nbsp;&amp;'],
  [`<a title='"x" &amp; y' href=z>`, '<a title="&quot;x&quot; &amp; y" href="z"></a>'],
  ['<style>a > b {}</style>', '<style>a > b {}</style>'],
  ['<div/>a</span><b>b', '<div></div>a<b>b</b>'],
])('writes %s back as %s', (html, expected) => {
  expect(parseHTML(html).innerHTML).toBe(expected);
});

// Tags past the depth limit make no nodes but are still counted, so their closing tags don't end
// outer elements and "after" lands beside the first `b`, not inside it.
it('keeps the text of markup that is nested without end', () => {
  const root = parseHTML(`${'<b>'.repeat(20_000)}deep${'</b>'.repeat(20_000)}after`);
  expect(root.innerText).toBe('deepafter');
  expect(root.children.map((child) => child.innerText)).toEqual(['deep', 'after']);
});

it('takes written text as text and written markup as nodes', () => {
  const root = parseHTML('<p>a</p>');
  root.innerText = '<i>b</i>';
  expect(root.innerHTML).toBe('&lt;i&gt;b&lt;/i&gt;');
  root.innerHTML = '<i>b</i>';
  expect(root.children.map(({ name, parent }) => [name, parent === root])).toEqual([['i', true]]);
});

it('visits children first, passes on their truthy results, and shows only changes made to the nodes', () => {
  const root = parseHTML('<div><b id="x">x</b><i>y</i></div>');
  // The result for `i` is undefined and so missing from those of `div`, yet the node stays in the
  // markup. `b` is renamed before its own result is made, which therefore says "strong".
  const outline = convertHTML<string | undefined>(root, (node, results, _parent, depth) => {
    if (node.name === 'i') return undefined;
    if (node.name === 'b') Object.assign(node, { name: 'strong', attributes: {} });
    return `${node.name || node.value}${depth}(${results.join()})`;
  });
  expect(outline).toBe('#document0(div1(strong2(x3())))');
  expect(root.innerHTML).toBe('<div><strong>x</strong><i>y</i></div>');
});
