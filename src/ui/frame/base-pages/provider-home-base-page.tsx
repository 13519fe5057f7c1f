import { componentFactory } from '#/component/component-factory';
import type { VisitRecord } from '#/core/records/visit';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { VideoChatActions } from '#/ui/visits/video-chat-actions';
import { BasePage, type PageProps } from './base-page';
import { basePageStyles, FULL_PAGE_NO_SCROLLING } from './base-page-styles';

const providerHomeBasePageStyles = ombrixStyleFactory(
  () => ({
    ...FULL_PAGE_NO_SCROLLING,
    pageStyle: { ...FULL_PAGE_NO_SCROLLING.pageStyle, alignItems: 'stretch', justifyContent: 'center' },
  }),
  basePageStyles,
);

/** The base of the waiting room and the pages opened from it. They fill the screen and do their own scrolling. */
export const ProviderHomeBasePage = componentFactory(
  'ProviderHomeBasePage',
  ({ Parent }) =>
    class ProviderHomeBasePage extends Parent {
      static override pagePrefix = 'ProviderHome';
      static defaultProps: Partial<PageProps> = { disableSceneScrolling: true };
      override styleSheet = providerHomeBasePageStyles;

      override getMainContextStyle() {
        return this.props.mainContextRoot ?? this.style('pageStyle');
      }

      onJoinVisit(visit: VisitRecord): Promise<unknown> {
        return this.startVisit(visit, false);
      }
    },
  { parent: BasePage, mixins: [VideoChatActions] },
);
