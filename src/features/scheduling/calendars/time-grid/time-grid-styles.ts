import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const TIME_COLUMN_WIDTH = 54;
/** By this much a row's caption stands above its line. */
export const CAPTION_RISE = 7;

export const timeGridStyles = ombrixStyleFactory((theme) => {
  const line = { borderColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR } as const;
  return {
    scroller: { flex: 1 },
    content: { flexDirection: 'row' },
    times: { width: TIME_COLUMN_WIDTH },
    time: { position: 'absolute', right: 4, fontSize: theme.FONT_SIZE_TINY, marginTop: -CAPTION_RISE },
    timeText: { color: theme.GREY04_COLOR },
    grid: { flex: 1 },
    row: { ...line, borderBottomWidth: 1 },
    column: { ...line, position: 'absolute', top: 0, bottom: 0, borderLeftWidth: 1 },
    now: { position: 'absolute', height: 2, backgroundColor: theme.MAIN_COLOR, pointerEvents: 'none' },
  };
});
