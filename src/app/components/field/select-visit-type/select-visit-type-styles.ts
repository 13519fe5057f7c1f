/*
 * Caps the menu at 240 high and gives the loading view the same height, so that a full list can
 * take the spinner's place without a jump. The first row gets a little extra space above it.
 */
import { selectBoxFieldStyles } from '#/app/components/field/select-box/select-box-styles';
import { ombrixStyleFactory } from '#/core/theme/style-factory';

const LIST_HEIGHT = 240;

export const selectVisitTypeFieldStyles = ombrixStyleFactory(
  'app/components/field/select-visit-type/select-visit-type-styles',
  (theme) => ({
    menu: { maxHeight: LIST_HEIGHT },
    loading: { height: LIST_HEIGHT, alignItems: 'center', justifyContent: 'center' },
    visitTypeName: { flexShrink: 1, paddingHorizontal: theme.DEFAULT_PADDING / 2, fontSize: theme.FONT_SIZE_SMALL },
    firstRow: { marginTop: theme.DEFAULT_PADDING / 4 },
  }),
  selectBoxFieldStyles,
);
