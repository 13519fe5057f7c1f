import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const schedulerFragmentStyles = ombrixStyleFactory((theme) => ({
  container: { paddingVertical: theme.DEFAULT_PADDING / 2, gap: theme.DEFAULT_PADDING / 2 },
  summary: { paddingHorizontal: theme.DEFAULT_PADDING },
  line: { flexDirection: 'row', justifyContent: 'space-between', gap: theme.DEFAULT_PADDING / 2 },
  label: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.GREY04_COLOR },
  value: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_XSMALL, flexShrink: 1, textAlign: 'right' },
}));
