import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { genericRowStyles } from '#/ui/toolkit/lists/generic-row/generic-row-styles';

export const patientRowBaseStyles = ombrixStyleFactory((theme) => {
  const gap = theme.DEFAULT_PADDING / 2;
  const line = { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_XSMALL };
  const detail = { ...line, color: theme.textColor(theme.backgroundColor, 4) };
  return {
    rowContainer: { flexDirection: 'row' },
    avatar: { margin: gap, marginLeft: theme.DEFAULT_PADDING, alignSelf: 'center' },
    rowVerticalContainer: { flex: 1, justifyContent: 'center', paddingVertical: gap / 2, paddingRight: gap },
    rowEnd: { flexDirection: 'row' },
    withoutAvatar: { paddingLeft: theme.DEFAULT_PADDING },
    patientName: line,
    genderAge: detail,
    email: detail,
    dob: detail,
    dependent: detail,
    icon: { fontSize: theme.ICON_SIZE_XSMALL },
  };
}, genericRowStyles);
