import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { selectBoxFieldStyles } from '#/ui/fields/select-box/select-box-styles';

const LIST_HEIGHT = 240;

export const selectVisitTypeFieldStyles = ombrixStyleFactory(
  (theme) => ({
    menu: { maxHeight: LIST_HEIGHT },
    loading: { height: LIST_HEIGHT, alignItems: 'center', justifyContent: 'center' },
    visitTypeName: { flexShrink: 1, paddingHorizontal: theme.DEFAULT_PADDING / 2, fontSize: theme.FONT_SIZE_SMALL },
    firstRow: { marginTop: theme.DEFAULT_PADDING / 4 },
  }),
  selectBoxFieldStyles,
);
