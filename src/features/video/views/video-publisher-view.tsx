import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import type { PublisherViewProps } from './opentok/opentok-video-publisher-view';
import { getVideoViews } from './video-providers';
import { videoStyles } from './video-styles';

/** The own picture. Holds camera and microphone while it is mounted and the session is connected. */
export const VideoPublisherView = componentFactory(
  'VideoPublisherView',
  ({ Parent }) =>
    class VideoPublisherView extends Parent {
      declare readonly props: PublisherViewProps & ComponentProps;
      override styleSheet = videoStyles;

      override resolveState(args: ResolveArgs) {
        const videoProvider = args.selectors.getCurrentVisitVideoSessionProvider(args.state);
        return { ...super.resolveState(args), videoProvider };
      }

      override render(): ReactNode {
        const { Publisher } = getVideoViews(this.getState('videoProvider'));
        const { style, testID, children } = this.props;
        return (
          <View style={this.style('publisherContainer', style)} testID={testID}>
            <Publisher {...this.safePassProps(this.props)} noNavigatorStateFreezes />
            {children}
          </View>
        );
      }
    },
);
