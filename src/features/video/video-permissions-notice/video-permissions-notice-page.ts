import { settings } from '#/core/config/settings';
import { permissions } from '#/phone/device/permissions';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { videoPermissionsNoticeStyles } from './video-permissions-notice-styles';

async function hasAccess(): Promise<boolean> {
  const answer = await permissions.requestPermissions(['camera', 'microphone']).catch(() => undefined);
  return Boolean(answer?.all);
}

/** Says why camera and microphone are needed, to somebody who has not granted both. */
export const VideoPermissionsNoticePage = pageFactory(
  'VideoPermissionsNoticePage',
  {
    styles: videoPermissionsNoticeStyles,
    navigation: {
      visit: {
        pageType: 'notice',
        area: 'visit',
        title: { term: 'video_permission_notice' },
        hasSideMenu: false,
        next: { flow: 'visit', page: 'VideoChatPage', reset: true },
        willMount: async ({ NEXT_ROUTE }) => ((await hasAccess()) ? NEXT_ROUTE : true),
      },
    },
  },
  ({ Parent }) =>
    class VideoPermissionsNoticePage extends Parent {
      override resolveProps(props: this['props']): this['props'] {
        const practice = this.getStore(({ state, selectors }) => selectors.getCurrentPractice(state));
        const name = practice?.name || settings.productName;
        return super.resolveProps({
          ...props,
          pageTitle: this.langTerm('permissions'),
          pageDescription: this.langTerm('video_permission_notice_description', { name }),
          pageIcon: 'mobile-message-sms',
          pageIconStyle: this.style('iconStyle'),
          buttonCaption: this.langTerm('ok_exclaimed'),
        });
      }
    },
);
