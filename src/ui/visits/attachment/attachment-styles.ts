import { ombrixStyleFactory } from '#/core/theme/style-factory';

const ATTACHMENT_PARENT_RATIO = 0.2625;
const ATTACHMENT_HEIGHT_RATIO = 24 / 35;
const REMOVE_BUTTON_SIZE = 20;

export const attachmentStyles = ombrixStyleFactory((theme) => {
  const width = Math.min(ATTACHMENT_PARENT_RATIO * theme.APP_WIDTH, 200);
  const offset = theme.DEFAULT_PADDING / 8;
  return {
    ATTACHMENT_WIDTH: width,
    ATTACHMENT_HEIGHT_RATIO,

    attachmentItemBlock: { marginTop: offset },
    thumbnail: {
      alignItems: 'center',
      justifyContent: 'center',
      overflow: 'hidden',
      borderWidth: 1,
      borderColor: theme.GREY02_COLOR,
      borderRadius: theme.DEFAULT_BORDER_RADIUS,
      backgroundColor: theme.GREY01_COLOR,
    },
    fileIcon: { width: '100%', height: '60%' },
    removeButton: {
      position: 'absolute',
      top: -offset,
      right: -offset,
      width: REMOVE_BUTTON_SIZE,
      height: REMOVE_BUTTON_SIZE,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: REMOVE_BUTTON_SIZE / 2,
      backgroundColor: theme.MAIN_COLOR,
    },
    removeIcon: { fontSize: theme.FONT_SIZE_XTINY, color: theme.MAIN_TEXT_COLOR },
    uploadedAt: { marginTop: offset, fontSize: theme.FONT_SIZE_TINY, color: theme.GREY04_COLOR, textAlign: 'center' },
    hideOnWaiting: { opacity: 0 },
  };
});
