import { pageFactory } from '#/app/pages/page-factory';
import { settings } from '#/core/config/settings';
import { permissions } from '#/phone/permissions';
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
        title: 'Video Permission Notice',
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
          pageTitle: 'Permissions',
          pageDescription: `${name} will now ask for your permission to access camera and/or microphone in order to establish video call.`,
          pageIcon: 'mobile-message-sms',
          pageIconStyle: this.style('iconStyle'),
          buttonCaption: 'OK!',
        });
      }
    },
);
