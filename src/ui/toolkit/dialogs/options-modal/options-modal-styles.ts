import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { genericModalStyles } from '../generic-modal/generic-modal-styles';

export const optionsModalStyles = ombrixStyleFactory(
  (theme, generic) => ({
    ...generic.BOTTOM_MODAL_STYLES,
    contentContainer: { paddingHorizontal: 0, paddingBottom: 0 },
    options: { flexDirection: 'row', alignSelf: 'stretch' },
    option: {
      flex: 1,
      alignItems: 'center',
      minHeight: theme.IS_TABLET ? theme.DEFAULT_BUTTON_HEIGHT : theme.APP_WIDTH / 3,
      // From the top, so that the icons stay level when one caption takes two lines.
      paddingTop: theme.DEFAULT_PADDING,
      paddingBottom: 0.6666 * theme.DEFAULT_PADDING,
      paddingHorizontal: theme.DEFAULT_PADDING / 4,
    },
  }),
  genericModalStyles,
);
