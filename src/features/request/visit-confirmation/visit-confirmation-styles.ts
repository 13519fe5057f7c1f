import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const visitConfirmationStyles = ombrixStyleFactory((theme) => ({
  NOTICE_RULES: { 'html,body,> *': { ...theme.FONT_LIGHT_IMPORTANT, fontSize: theme.FONT_SIZE_XSMALL } },
  personContent: { paddingLeft: 0, paddingRight: 0 },
  formContent: { paddingLeft: 0, paddingRight: 0 },
  sectionText: { fontSize: theme.FONT_SIZE_SMALL },
  card: { flexDirection: 'row', alignItems: 'center', gap: theme.DEFAULT_PADDING / 2 },
  answerTitle: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.GREY04_COLOR },
  answer: { fontSize: theme.FONT_SIZE_SMALL, marginBottom: theme.DEFAULT_PADDING / 3 },
  noAttachments: { alignItems: 'flex-start', minHeight: 0, paddingHorizontal: 0, paddingVertical: 0 },
  // It wraps on a narrow phone.
  noAttachmentsText: { textAlign: 'left' },
  priceSpinner: { alignItems: 'flex-start' },
}));
