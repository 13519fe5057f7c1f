import { screen } from '@testing-library/react-native';
import { TextInput } from 'react-native';
import { renderComponent } from '#/testing/render';
import { LayoutContainer } from './layout-container';

const column = (withFirst: boolean) => (
  <LayoutContainer direction="vertical" spacing={4} spacerStyle={{ height: 20 }}>
    {withFirst && <TextInput />}
    {[<TextInput key="a" testID="kept" />, <TextInput key="b" />]}
  </LayoutContainer>
);

test('gaps stand only between children, and a child stays mounted when a neighbour goes', () => {
  const field = { type: 'TextInput' };
  const gap = { props: { style: { height: 4 } } };
  renderComponent(column(true));
  expect(screen.toJSON()).toMatchObject({ children: [field, gap, field, gap, field] });

  const kept = screen.getByTestId('kept');
  screen.rerender(column(false));
  expect(screen.toJSON()).toMatchObject({ children: [field, gap, field] });
  expect(screen.getByTestId('kept') === kept).toBe(true);
});
