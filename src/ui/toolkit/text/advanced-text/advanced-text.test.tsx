import { renderComponent } from '#/testing/render';
import { AdvancedText, type AdvancedTextProps } from './advanced-text';

test.each<[AdvancedTextProps, string[]]>([
  [{ children: 'a\r\nb' }, ['a \nb']],
  [{ children: 'a\r\n\r\nb', numberOfLines: 1 }, ['a b']],
  [{ children: ['a', 12], textTransform: 'UPPERCASE' }, ['A', '12']],
  [{ children: 'two words', textTransform: 'capitalize' }, ['Two Words']],
  [{ children: 'a\rb', textTransform: 'unknown' }, ['a b']],
  [{ children: 'a', textTransform: (text) => `${text}\rb` }, ['a b']],
])('%j shows %j', (props, texts) => {
  expect(renderComponent(<AdvancedText {...props} />).toJSON()).toMatchObject({ children: texts });
});
