// The pages of src/features/video, one import each.
import '#/features/video/video-chat/video-chat-page';
import '#/features/video/video-permissions-notice/video-permissions-notice-page';
