// The pages of src/app/pages/video, one import each.
import '#/app/pages/video/video-chat/video-chat-page';
import '#/app/pages/video/video-permissions-notice/video-permissions-notice-page';
