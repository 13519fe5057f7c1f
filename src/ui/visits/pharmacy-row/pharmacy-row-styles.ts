import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { genericRowStyles } from '#/ui/toolkit/lists/generic-row/generic-row-styles';

export const pharmacyRowStyles = ombrixStyleFactory(
  (theme) => ({
    rowContainer: { paddingHorizontal: theme.DEFAULT_PADDING, paddingVertical: theme.DEFAULT_PADDING / 2 },
    pharmacyContainer: { flexDirection: 'row', alignItems: 'center' },
    // The name begins where people's names do, beside their avatars.
    iconContainer: {
      width: theme.DEFAULT_AVATAR_SIZE_SMALL,
      marginRight: theme.DEFAULT_PADDING / 2,
      alignItems: 'flex-start',
    },
    icon: { fontSize: theme.ICON_SIZE_XMEDIUM, color: theme.MAIN_COLOR },
    infoContainer: { flex: 1 },
    caption: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_SMALL },
    address: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.GREY04_COLOR },
  }),
  genericRowStyles,
);
