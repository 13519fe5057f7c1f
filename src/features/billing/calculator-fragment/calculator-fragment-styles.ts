import { ombrixStyleFactory } from '#/core/theme/style-factory';

const SMALL_FONT_SIZE = 46;
const LARGE_FONT_SIZE = 60;
const KEY_FONT_SIZE = 30;

export const CalculatorFragmentStyles = ombrixStyleFactory((theme) => {
  const color = theme.textColor(theme.MAIN_COLOR);
  return {
    container: { backgroundColor: theme.MAIN_COLOR },
    display: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
    smallDigits: { ...theme.FONT_LIGHT, fontSize: SMALL_FONT_SIZE, color },
    largeDigits: {
      ...theme.FONT_LIGHT,
      fontSize: LARGE_FONT_SIZE,
      color,
      marginHorizontal: theme.DEFAULT_PADDING / 4,
    },
    // The gaps let the ground of the keys through as thin lines.
    keys: { gap: 1, backgroundColor: theme.transparentColor(color) },
    row: { flexDirection: 'row', gap: 1 },
    key: { flex: 1 },
    keyBox: { borderWidth: 0, borderRadius: 0 },
    keyCaption: { fontSize: KEY_FONT_SIZE },
  };
});
