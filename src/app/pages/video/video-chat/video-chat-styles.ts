/*
 * Gives the video chat a full page without scrolling, whose content stacks downwards at full
 * width.
 */
import { FULL_PAGE_NO_SCROLLING } from '#/app/pages/base/base-page-styles';
import { ombrixStyleFactory } from '#/core/theme/style-factory';

/**
 * The spread comes first, so the page entry here replaces one of that name in it.
 */
export const videoChatStyles = ombrixStyleFactory('app/pages/video/video-chat/video-chat-styles', () => ({
  ...FULL_PAGE_NO_SCROLLING,
  page: { flexGrow: 1, flexDirection: 'column', alignItems: 'stretch' },
}));
