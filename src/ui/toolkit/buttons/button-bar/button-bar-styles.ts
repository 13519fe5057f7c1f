import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const buttonBarStyles = ombrixStyleFactory((theme) => {
  const { MAIN_COLOR, DEFAULT_BUTTON_HEIGHT, FONT_SIZE_SMALL } = theme;
  const ground = theme.contrastColor(MAIN_COLOR);
  const toggledGround = theme.blendColors(ground, theme.transparentColor(MAIN_COLOR, 1 - theme.DEFAULT_HOVER_OPACITY));
  const inset = 0.2 * theme.DEFAULT_PADDING;

  return {
    DEFAULT_TOGGLED_BUTTON_BG_COLOR: toggledGround,
    DEFAULT_CONTAINER_BORDER_RADIUS: theme.DEFAULT_BORDER_RADIUS,
    container: {
      alignItems: 'stretch',
      borderWidth: 0,
      borderColor: MAIN_COLOR,
      borderRadius: DEFAULT_BUTTON_HEIGHT / 2,
      overflow: 'hidden',
    },
    buttonContainer: { justifyContent: 'center' },
    horizontalButtonContainer: { flexShrink: 1 },
    // Captions that don't fit side by side go on in a further line.
    captionedRow: { flexWrap: 'wrap', rowGap: 1 },
    captionedRowButton: { flexGrow: 1 },
    button: { flexGrow: 1, paddingHorizontal: inset, paddingVertical: inset, borderWidth: 0, borderRadius: 0 },
    buttonWithCaption: { paddingHorizontal: theme.DEFAULT_PADDING / 2 },
    buttonToggled: { backgroundColor: toggledGround },
    horizontalButton: { flexDirection: 'row', minWidth: DEFAULT_BUTTON_HEIGHT },
    verticalButton: { flexDirection: 'column', minWidth: DEFAULT_BUTTON_HEIGHT },
    buttonIcon: { fontSize: 1.292 * FONT_SIZE_SMALL, color: MAIN_COLOR },
    buttonIconToggled: { color: theme.textColor(MAIN_COLOR) },
    verticalButtonIconContainer: { marginRight: 0 },
    buttonCaption: { fontSize: FONT_SIZE_SMALL, color: theme.textColor(ground, 6) },
    buttonCaptionToggled: { color: theme.textColor(MAIN_COLOR) },
    spacer: { backgroundColor: MAIN_COLOR },
  };
});
