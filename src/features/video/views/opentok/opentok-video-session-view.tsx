import type { ReactNode } from 'react';
import { isRefusal } from '#/api/api-error';
import { getLoggableFacts } from '#/api/loggable-facts';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { isVisitActive } from '#/core/domain/visit-states';
import { GrowingPause } from '#/core/growing-pause';
import { Latest } from '#/core/latest';
import type { ID } from '#/core/records/id';
import { getVisitRoles } from '#/features/video/video-chat/visit-roles';
import type { VideoEventName } from '#/features/video/video-session-manager/video-event-types';
import { VideoEvents } from '#/features/video/video-session-manager/video-events';
import { video } from '#/phone/video/video';
import { type Handlers, MEDIA_ACCESS_DENIED, type SessionEvents } from '#/phone/video/video-types';
import { fetchVisit } from '#/push/visit-event';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';

/** A request that takes this long is waiting for the person, who is then shown the help. */
const ACCESS_PATIENCE = 1000;

const DEFAULT_DEVICES = {
  videoSource: 'camera',
  audioSource: null,
  videoSources: [{ deviceId: 'camera', label: 'Default', kind: 'videoInput' }],
  audioSources: [],
};

interface SessionInfo {
  visitID: ID;
  apiKey: string;
  sessionID: string;
  token: string;
}

/** Keeps the device connected to the video session of the current visit. */
export const OpenTokVideoSessionView = componentFactory(
  'OpenTokVideoSessionView',
  ({ Parent }) =>
    class OpenTokVideoSessionView extends Parent {
      /** The visit whose session is wanted. It outlasts the current visit becoming none. */
      private visitID?: ID;
      private readonly requests = new Latest();
      private readonly retryPause = new GrowingPause();
      private isAccessDenied = false;
      private hasLostSession = false;

      override resolveState(args: ResolveArgs) {
        const visit = args.selectors.getCurrentVisit(args.state);
        const { isAttendee, isPatient, isQuickVisit } = getVisitRoles(args);
        return {
          ...super.resolveState(args),
          ...this.getState<{ awaitingDeviceInfo: boolean; sessionInfo: SessionInfo | null }>({
            awaitingDeviceInfo: true,
            sessionInfo: null,
          }),
          currentVisitID: visit?.id,
          isAttendee,
          /** A quick visit's guest is refused until the provider lets them in, after a hold anew. */
          mustWait: isQuickVisit && isPatient && !isVisitActive(visit),
        };
      }

      onStateUpdated_currentVisitID(visitID: ID | undefined): void {
        if (!visitID || visitID === this.visitID) return;
        this.visitID = visitID;
        this.retryPause.reset();
        this.connectAfter(0);
      }

      onStateUpdated_mustWait(mustWait: boolean, hadToWait: boolean | undefined): void {
        if (!this.visitID || !(mustWait || hadToWait)) return;
        this.retryPause.reset();
        this.connectAfter(0);
      }

      override componentMounting(): void {
        super.componentMounting();
        void this.waitOn('deviceInfo', this.hasAudioVideoPermissions);
        this.on('cameToFront', this.lookForAccess);
      }

      /** Access may have been given in the system's settings. A question would bring the app to the front once more. */
      async lookForAccess(): Promise<void> {
        if (this.isAccessDenied && (await video.hasMediaAccess())) await this.hasAudioVideoPermissions();
      }

      /** Leaves the present session at once: nobody stays in one visit's room while another's is fetched. */
      connectAfter(pause: number): void {
        const isLatest = this.requests.begin();
        this.setState({ sessionInfo: null });
        this.delay(() => void this.connect(isLatest), pause, 'connect');
      }

      async connect(isLatest: () => boolean): Promise<void> {
        if (this.getState('mustWait')) return;
        // During a break the call may have ended, and another one begun.
        const refresh = this.hasLostSession && fetchVisit(this, this.visitID).catch(() => {});
        const sessionInfo = this.visitID ? await this.getOpenTokSession(this.visitID) : undefined;
        await refresh;
        if (!isLatest() || !this.canUpdateState()) return;
        if (!sessionInfo) return this.retry();
        this.popAllToasts();
        this.setState({ sessionInfo });
      }

      retry(): void {
        this.connectAfter(this.retryPause.take());
      }

      async getOpenTokSession(visitID: ID): Promise<SessionInfo | undefined> {
        try {
          const { session, token, legacy_video } = await this.ombrixAPI('getVisitTokBoxInfo', { visitID });
          const keys = this.getConfigManager().getConfig().services?.OpenTok;
          const apiKey = legacy_video ? keys?.apiKeyLegacy : keys?.apiKey;
          if (!session || !token || !apiKey) throw new Error('The session, its token or the project key is missing');
          return { visitID, apiKey, sessionID: session, token };
        } catch (error) {
          console.error('Video error while attempting to get visit session information: ', getLoggableFacts(error));
          // The phone's video platform ends a session without a reason. This is how a guest learns of their removal.
          if (this.getState('isAttendee') && isRefusal(error))
            this.emitPlatformEvent('videoSessionDisconnected', { reason: 'forceDisconnected' }, { visitID });
          return undefined;
        }
      }

      async hasAudioVideoPermissions(): Promise<boolean> {
        const showHelp = () => video.coversAppWithQuestion || this.reportMediaAccess(false);
        const patience = this.delay(showHelp, ACCESS_PATIENCE);
        this.isAccessDenied = false;
        try {
          await video.requestMediaAccess();
          this.reportMediaAccess(true);
          return true;
        } catch (error) {
          this.isAccessDenied = error instanceof Error && error.name === MEDIA_ACCESS_DENIED;
          if (this.isAccessDenied) this.reportMediaAccess(false);
          return false;
        } finally {
          patience.cancel();
        }
      }

      reportMediaAccess(value: boolean): void {
        if (!this.canUpdateState()) return;
        if (value)
          void this.getStore().multiDispatchUpdate({ data: { session: { visit: { video: DEFAULT_DEVICES } } } });
        this.emit('videoSessionMediaPermissionsChanged', {
          type: 'hasMediaPermissions',
          value,
          sessionId: this.getState('sessionInfo')?.sessionID,
          session: this.getApp().videoSessionManagerGetVideoSessionByVisit(this.visitID),
        });
      }

      /** Bound to one session, whose last events come when the view already wants another. */
      getSessionEventHandlers({ visitID, sessionID }: SessionInfo): Handlers<SessionEvents> {
        const as = (eventName: VideoEventName) => (value: object) =>
          this.emitPlatformEvent(eventName, value, { visitID, sessionId: sessionID });
        return {
          archiveStarted: as('videoSessionArchiveStarted'),
          archiveStopped: (reason) => as('videoSessionArchiveStopped')({ reason }),
          connectionCreated: as('videoSessionConnectionCreated'),
          connectionDestroyed: as('videoSessionConnectionDestroyed'),
          error: as('videoSessionError'),
          sessionConnected: (event) => {
            this.retryPause.reset();
            this.hasLostSession = false;
            as('videoSessionConnected')(event);
          },
          sessionDisconnected: (event) => {
            as('videoSessionDisconnected')(event);
            // Only a guest can be removed. For anybody else a forced end is a fault, like any other end from outside.
            const isRemoved = event.reason === 'forceDisconnected' && this.getState('isAttendee');
            if (event.reason === 'clientDisconnected' || isRemoved) return;
            this.hasLostSession = true;
            this.retry();
          },
          sessionReconnected: as('videoSessionReconnected'),
          sessionReconnecting: as('videoSessionReconnecting'),
          signal: as('videoSessionSignal'),
          streamCreated: as('videoSessionStreamCreated'),
          streamDestroyed: as('videoSessionStreamDestroyed'),
          streamPropertyChanged: as('videoSessionStreamPropertyChanged'),
        };
      }

      override render(): ReactNode {
        const info = this.getState('sessionInfo');
        if (!info || this.isWaiting('deviceInfo')) return <LoadingSpinner size="large" testID="videoSessionSpinner" />;
        return (
          <video.Session
            key={info.token}
            apiKey={info.apiKey}
            sessionId={info.sessionID}
            token={info.token}
            eventHandlers={this.getSessionEventHandlers(info)}
          />
        );
      }
    },
  { mixins: [VideoEvents] },
);
