/*
 * Derives the look of the user picker's popup, rows and footer from the theme, and hands the
 * select box styles to the factory along with them.
 */
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { selectBoxFieldStyles } from '#/ui/fields/select-box/select-box-styles';

/**
 * The component looks these up by key, so a renamed key must be changed there too. The list is
 * capped at 240; longer ones scroll, and that scrolling is what loads further pages.
 */
export const selectUserFieldStyles = ombrixStyleFactory(
  (theme) => ({
    popup: {
      borderBottomWidth: 1,
      borderColor: theme.GREY02_COLOR,
      backgroundColor: theme.contrastColor(theme.MAIN_COLOR),
    },
    list: { maxHeight: 240 },
    userRow: { borderBottomWidth: 1, borderColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR },
    information: { flex: 1, justifyContent: 'center', paddingVertical: theme.DEFAULT_PADDING / 4 },
    providerName: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_XSMALL },
    specialty: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_XXSMALL, color: theme.GREY04_COLOR },
    unavailableProvider: { color: theme.GREY04_COLOR },
    availability: { ...theme.FONT_ITALIC, fontSize: theme.FONT_SIZE_XXSMALL },
    available: { color: theme.SUCCESS_COLOR },
    notAvailable: { color: theme.ERROR_COLOR },
    footer: {
      paddingVertical: theme.DEFAULT_PADDING / 2,
      paddingHorizontal: theme.DEFAULT_PADDING,
      gap: theme.DEFAULT_PADDING / 4,
    },
  }),
  selectBoxFieldStyles,
);
