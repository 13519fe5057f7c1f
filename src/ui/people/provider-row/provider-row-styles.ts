import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { genericRowStyles } from '#/ui/toolkit/lists/generic-row/generic-row-styles';

export const providerRowStyles = ombrixStyleFactory((theme) => {
  const gap = theme.DEFAULT_PADDING / 2;
  const line = { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_XSMALL };
  const detail = { ...line, fontSize: theme.FONT_SIZE_XXSMALL, color: theme.GREY04_COLOR };
  return {
    rowContainer: { flexDirection: 'row', alignItems: 'center', largeLetters: { flexWrap: 'wrap' } },
    avatar: { margin: gap, marginLeft: theme.DEFAULT_PADDING },
    informationContainer: {
      flex: 1,
      justifyContent: 'center',
      paddingVertical: gap / 2,
      paddingRight: gap / 2,
      // It stays beside the avatar also where a section's pencil leaves the row less room.
      largeLetters: { minWidth: theme.MIN_TEXT_WIDTH - theme.DEFAULT_PADDING },
    },
    providerName: line,
    specialty: detail,
    practiceName: detail,
    price: { ...detail, color: theme.MAIN_COLOR },
    actions: { flexDirection: 'row', alignItems: 'center', paddingRight: gap, largeLetters: { marginLeft: 'auto' } },
    action: { minWidth: 56, minHeight: 56 },
    actionCaption: { fontSize: theme.FONT_SIZE_TINY },
    spinner: { width: 112, alignItems: 'center' },
    rightIconContainer: { paddingRight: theme.DEFAULT_PADDING },
    rightIcon: { fontSize: theme.ICON_SIZE_XSMALL },
  };
}, genericRowStyles);
