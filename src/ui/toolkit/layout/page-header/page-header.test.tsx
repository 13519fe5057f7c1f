import { screen } from '@testing-library/react-native';
import { renderComponent } from '#/testing/render';
import { PageHeader, type PageHeaderProps } from './page-header';

test.each<[PageHeaderProps, string[]]>([
  [{ pageTitle: 'Welcome', pageDescription: 'Sign in' }, ['Welcome', 'Sign in.']],
  [{ pageDescription: '\n   Ready?\n\n   Then go on  \n' }, ['Ready?', 'Then go on.']],
  [{ pageTitle: () => ['One', null, { text: 'Two' }], pageDescription: [{ text: 'Go!' }] }, ['One', 'Two', 'Go!']],
  [{ pageTitle: '', pageDescription: () => 'As it is' }, ['As it is']],
])('%j', (props, lines) => {
  renderComponent(<PageHeader {...props} />);
  expect(screen.getAllByText(/.*/).map((line) => line.children.join(''))).toEqual(lines);
});
