import { OpenTokVideoPublisherView } from './opentok/opentok-video-publisher-view';
import { OpenTokVideoSessionView } from './opentok/opentok-video-session-view';
import { OpenTokVideoSubscriberView } from './opentok/opentok-video-subscriber-view';

const OPENTOK = {
  Session: OpenTokVideoSessionView,
  Publisher: OpenTokVideoPublisherView,
  Subscriber: OpenTokVideoSubscriberView,
};

const PROVIDERS = new Map([['opentok', OPENTOK]]);

export function getVideoViews(provider: string) {
  return PROVIDERS.get(provider) ?? OPENTOK;
}
