import { ombrixStyleFactory } from '#/core/theme/style-factory';

const GAP = 8;
const TAIL = 7;

export const textChatStyles = ombrixStyleFactory((theme) => {
  const mainColor = theme.MAIN_COLOR;
  const ownColor = theme.contrastColor(mainColor);
  const avatar = theme.DEFAULT_AVATAR_SIZE_TINY;
  const label = { fontSize: theme.FONT_SIZE_XSMALL, marginHorizontal: avatar + GAP };
  const tail = {
    position: 'absolute',
    top: 6,
    width: 0,
    height: 0,
    borderWidth: TAIL,
    borderColor: 'transparent',
  } as const;
  return {
    container: { flex: 1 },
    list: { flex: 1 },
    listContent: { paddingTop: theme.DEFAULT_PADDING / 2 },
    spinner: { marginTop: 3 * theme.DEFAULT_PADDING },
    disabled: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: theme.DEFAULT_PADDING },
    disabledIcon: { fontSize: theme.FONT_SIZE_EPIC / 2, color: theme.textColor(ownColor, 5) },
    disabledText: {
      ...theme.FONT_LIGHT,
      fontSize: theme.FONT_SIZE_SMALL,
      textAlign: 'center',
      color: theme.textColor(ownColor, 5),
    },

    row: { marginBottom: GAP },
    rowLeft: { alignItems: 'flex-start' },
    rowRight: { alignItems: 'flex-end' },
    line: { flexDirection: 'row', maxWidth: '100%' },
    lineWithoutAvatar: { paddingHorizontal: avatar },
    bubble: { borderRadius: 4, paddingHorizontal: 15, paddingVertical: 8, flexShrink: 1 },
    bubbleLeft: { backgroundColor: mainColor, marginLeft: GAP },
    bubbleRight: { backgroundColor: ownColor, marginRight: GAP },
    text: { fontSize: theme.FONT_SIZE_SMALL },
    textLeft: { color: ownColor },
    textRight: { color: mainColor },
    tail,
    tailLeft: { ...tail, left: -2 * TAIL, borderRightColor: mainColor },
    tailRight: { ...tail, right: -2 * TAIL, borderLeftColor: ownColor },
    name: label,
    time: label,

    inputBar: { flexDirection: 'row', alignItems: 'center' },
    input: { flex: 1 },
    sendButton: { minWidth: 80 },
  };
});
