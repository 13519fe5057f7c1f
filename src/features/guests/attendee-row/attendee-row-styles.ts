import { ombrixStyleFactory } from '#/core/theme/style-factory';

const CONTROL = { alignItems: 'center', justifyContent: 'center', borderWidth: 1 } as const;

export const attendeeRowStyles = ombrixStyleFactory((theme) => ({
  CONTROL_RADIUS: 19,
  CONTROL_COLOR: theme.GREY03_COLOR,
  MUTED_COLOR: theme.WHITE_COLOR,
  REMOVE_COLOR: theme.RED_COLOR,
  container: {
    flexDirection: 'row',
    paddingVertical: 0.4 * theme.DEFAULT_PADDING,
    largeLetters: { flexDirection: 'column' },
  },
  preview: { width: 150, height: 100, overflow: 'hidden', backgroundColor: theme.VIDEO_CHAT_BACKGROUND_COLOR },
  facts: { flex: 1, marginLeft: 0.4 * theme.DEFAULT_PADDING, largeLetters: { marginLeft: 0 } },
  name: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_SMALL },
  phone: { fontSize: theme.FONT_SIZE_SMALL },
  controls: { flex: 1, flexDirection: 'row', alignItems: 'flex-end', gap: 10 },
  control: { ...CONTROL, borderColor: theme.GREY04_COLOR },
  mutedControl: { ...CONTROL, borderColor: theme.ERROR_COLOR, backgroundColor: theme.ERROR_COLOR },
}));
