import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { getVideoViews } from './video-providers';
import { videoStyles } from './video-styles';

/** Connected to the current visit's video session while mounted. Shows a spinner until then. */
export const VideoSessionView = componentFactory(
  'VideoSessionView',
  ({ Parent }) =>
    class VideoSessionView extends Parent {
      declare readonly props: ComponentProps;
      override styleSheet = videoStyles;

      override resolveState(args: ResolveArgs) {
        const videoProvider = args.selectors.getCurrentVisitVideoSessionProvider(args.state);
        return { ...super.resolveState(args), videoProvider };
      }

      override render(): ReactNode {
        const { Session } = getVideoViews(this.getState('videoProvider'));
        const { style, testID, children } = this.props;
        return (
          <View style={this.style('sessionContainer', style)} testID={testID}>
            <Session noNavigatorStateFreezes />
            {children}
          </View>
        );
      }
    },
);
