import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const visitDetailsStyles = ombrixStyleFactory((theme) => {
  const space = theme.DEFAULT_PADDING;
  return {
    questionContainer: { justifyContent: 'flex-start' },
    attachments: { flexGrow: 1, paddingTop: space, paddingHorizontal: space },
    attachmentsHeading: { ...theme.FONT_LIGHT, fontSize: theme.FONT_SIZE_MEDIUM },
    addAttachment: { marginTop: space / 2 },
    sizeNote: {
      ...theme.FONT_ITALIC,
      marginTop: space / 3,
      fontSize: theme.FONT_SIZE_SMALL,
      color: theme.GREY04_COLOR,
      textAlign: 'center',
    },
  };
});
