import { isValidElement, type ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import { toNumber } from '#/core/utils/values';
import { getElementProps } from '#/framework/component/props';
import type { StyleValue } from '#/framework/theme/style';
import { tableViewStyles } from './table-view-styles';

export interface TableViewProps extends ComponentProps {
  /** Counts only with `forceMobileColumns`; otherwise a phone has one column. */
  columns?: number;
  forceMobileColumns?: boolean;
  fieldSpacing?: number;
  horizontalFieldSpacing?: number;
  verticalFieldSpacing?: number;
  /** For every cell. */
  fieldWrapperStyle?: StyleValue;
}

/** What a child may say about its cell. */
export interface TableCellProps {
  colSpan?: number | string;
  formFieldWrapperStyle?: StyleValue;
}

/** Lays its children out in a grid of equal columns. */
export const TableView = componentFactory(
  'TableView',
  ({ Parent }) =>
    class TableView extends Parent {
      declare readonly props: TableViewProps;
      override styleSheet = tableViewStyles;

      override render(children?: ReactNode): ReactNode {
        const { forceMobileColumns, fieldSpacing, fieldWrapperStyle, style, testID } = this.props;
        const columns = (forceMobileColumns && this.props.columns) || 1;
        const gapX = this.props.horizontalFieldSpacing ?? fieldSpacing ?? this.styleProp('FIELD_SPACING_X');
        const gapY = this.props.verticalFieldSpacing ?? fieldSpacing ?? this.styleProp('FIELD_SPACING_Y');

        let total = 0;
        const cells = this.getChildren(children, true)
          .filter(isValidElement)
          .map((child) => {
            const { colSpan, formFieldWrapperStyle } = getElementProps<TableCellProps>(child);
            const span = (forceMobileColumns && toNumber(colSpan, 1)) || 1;
            total += span;
            return { key: child.key, child, span, end: total, ownStyle: formFieldWrapperStyle };
          });
        const rows = Math.ceil(total / columns);

        const renderCell = (key: string | null, span: number, end: number, child?: ReactNode, extra?: StyleValue) => {
          const box = {
            width: `${(span * 100) / columns}%`,
            paddingRight: Math.ceil(end) % columns === 0 ? 0 : gapX,
            paddingBottom: Math.ceil(end / columns) === rows ? 0 : gapY,
          } as const;
          return (
            <View key={key} style={this.style('cell', box, fieldWrapperStyle, extra)}>
              {child}
            </View>
          );
        };

        return (
          <View style={this.style('container', style, 'grid')} testID={testID}>
            {cells.map(({ key, span, end, child, ownStyle }) => renderCell(key, span, end, child, ownStyle))}
            {Array.from({ length: rows * columns - total }, (_, n) => renderCell(`blank-${n}`, 1, total + n + 1))}
          </View>
        );
      }
    },
);
