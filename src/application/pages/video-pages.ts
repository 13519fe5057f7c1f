import '#/features/video/video-chat/video-chat-page';
import '#/features/video/video-permissions-notice/video-permissions-notice-page';
