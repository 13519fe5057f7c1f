import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import type { SubscriberViewProps } from './opentok/opentok-video-subscriber-view';
import { getVideoViews } from './video-providers';
import { videoStyles } from './video-styles';

/** The picture of one other participant. It fills the box that its style gives it. */
export const VideoSubscriberView = componentFactory(
  'VideoSubscriberView',
  ({ Parent }) =>
    class VideoSubscriberView extends Parent {
      declare readonly props: SubscriberViewProps & ComponentProps;
      override styleSheet = videoStyles;

      override resolveState(args: ResolveArgs) {
        const videoProvider = args.selectors.getCurrentVisitVideoSessionProvider(args.state);
        return { ...super.resolveState(args), videoProvider };
      }

      override render(): ReactNode {
        const { Subscriber } = getVideoViews(this.getState('videoProvider'));
        const { style, testID, children } = this.props;
        return (
          <View style={this.style('subscriberContainer', style)} testID={testID}>
            <Subscriber {...this.safePassProps(this.props)} noNavigatorStateFreezes />
            {children}
          </View>
        );
      }
    },
);
