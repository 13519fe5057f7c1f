import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const dynamicFieldListStyles = ombrixStyleFactory((theme) => ({
  form: { flexGrow: 0, flexShrink: 0 },
  fieldContainer: { flexDirection: 'column', alignItems: 'stretch' },
  externalCaptionContainer: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  externalCaption: { flexShrink: 1, padding: theme.DEFAULT_PADDING / 3, fontSize: theme.FONT_SIZE_XMEDIUM },
  externalCaptionIcon: { fontSize: theme.FONT_SIZE_XMEDIUM },
  centredCaption: { textAlign: 'center' },
  ratingCaption: { paddingHorizontal: theme.DEFAULT_FIELD_PADDING, fontSize: theme.FONT_SIZE_SMALL },
  message: {
    justifyContent: 'center',
    minHeight: theme.DEFAULT_FIELD_HEIGHT,
    paddingHorizontal: theme.DEFAULT_FIELD_PADDING,
  },
}));
