import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { FILL } from '#/framework/theme/style';

export const testModeOverlayStyles = ombrixStyleFactory((theme) => ({
  container: FILL,
  frame: {
    ...FILL,
    borderWidth: 2,
    borderColor: theme.ERROR_COLOR,
    borderRadius: theme.DEFAULT_SCREEN_CORNER_RADIUS,
  },
  tab: {
    alignSelf: 'center',
    marginTop: theme.DEFAULT_TOP_PADDING,
    paddingVertical: 0.08 * theme.DEFAULT_PADDING,
    paddingHorizontal: theme.DEFAULT_PADDING,
    backgroundColor: theme.ERROR_COLOR,
    borderBottomLeftRadius: theme.DEFAULT_BORDER_RADIUS,
    borderBottomRightRadius: theme.DEFAULT_BORDER_RADIUS,
  },
  text: {
    ...theme.FONT_SEMIBOLD,
    fontWeight: '800',
    fontSize: theme.FONT_SIZE_XTINY,
    color: theme.textColor(theme.ERROR_COLOR),
    userSelect: 'none',
  },
}));
