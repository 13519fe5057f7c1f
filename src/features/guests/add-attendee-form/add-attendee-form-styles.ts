import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const addAttendeeFormStyles = ombrixStyleFactory((theme) => ({
  tabs: { flexDirection: 'row' },
  tab: { flex: 1 },
  tabFrame: { borderWidth: 0, borderBottomWidth: 2, borderRadius: 0, borderColor: theme.DEFAULT_BORDER_COLOR },
  activeTabFrame: { borderColor: theme.MAIN_COLOR },
  tabText: { color: theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 4), fontSize: theme.FONT_SIZE_SMALL },
  activeTabText: { color: theme.MAIN_COLOR },
  container: { borderWidth: 1, borderColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR, marginBottom: theme.DEFAULT_PADDING },
  form: { padding: theme.DEFAULT_PADDING / 2, gap: theme.DEFAULT_PADDING / 2 },
  cancel: {
    paddingVertical: theme.DEFAULT_PADDING / 2,
    borderTopWidth: 1,
    borderColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR,
    alignItems: 'center',
  },
}));
