import { screen } from '@testing-library/react-native';
import { renderComponent } from '#/testing/render';
import { type TableCellProps, TableView } from './table-view';

const Cell = (_: TableCellProps) => null;

// Each cell as its width, the gap at its right and the gap below it.
test.each([
  [false, ['100% 0 2', '100% 0 2', '100% 0 0']],
  [true, ['25% 10 2', '75% 0 2', '25% 10 0', '25% 10 0', '25% 10 0', '25% 0 0']],
])('with forceMobileColumns %s', (forceMobileColumns, expected) => {
  renderComponent(
    <TableView columns={4} forceMobileColumns={forceMobileColumns} fieldSpacing={10} verticalFieldSpacing={2}>
      <Cell />
      <Cell colSpan={3} />
      {false}
      <Cell colSpan="wide" />
    </TableView>,
  );
  const cells: { props: { style: Record<string, string> } }[] = screen.toJSON().children;
  expect(cells.map(({ props: { style } }) => `${style.width} ${style.paddingRight} ${style.paddingBottom}`)).toEqual(
    expected,
  );
});
