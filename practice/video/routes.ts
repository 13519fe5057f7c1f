/*
 * Hands out the session and token with which somebody enters a visit's video room, and takes in
 * the app's reports about a call. Tokens and rooms live in `videoRoomsOf(platform)`, where the web
 * socket side looks up what was given out here. The switches work on the same rooms, to show who
 * is inside or to break connections.
 */
import type { FastifyRequest } from 'fastify';
import type { Area } from '../area';
import { FINISHED_STATES } from '../data/visit';
import { callRequest, isInVisit } from '../guests/guests';
import { inputOf } from '../http/input';
import { forbidden, invalid } from '../http/refusal';
import { visitRequest } from '../visits/access';
import { videoRoomsOf } from './rooms';

export const videoArea: Area = {
  routes(server, platform) {
    server.get('/api/v2/visits/:visitID/get_tokbox', (request) => {
      const { user, visit, guest } = callRequest(platform, request);
      // `admit` checks nothing itself, so both refusals have to come before it.
      if (!isInVisit(platform, user, visit)) throw forbidden();
      if (FINISHED_STATES.includes(visit.state)) throw invalid('The visit is over.');
      const role = guest ? 'attendee' : user.role;
      // Makes a new token on every call. Earlier ones stay valid until they are revoked.
      const access = videoRoomsOf(platform).admit({ userID: user.id, visitID: visit.id, role });
      return { ...access, legacy_video: false };
    });

    // The app reports that it sees the other side, and what went wrong with the video. The request log keeps both.
    function acceptReport(request: FastifyRequest) {
      // The result isn't needed; a report just goes through the same look-up as a request for a
      // token.
      callRequest(platform, request);
      return { success: true };
    }
    server.put('/api/v2/visits/:visitID/connect', acceptReport);
    server.post('/api/v2/visits/:visitID/logs', acceptReport);

    server.post('/api/v2/visits/:visitID/sip_start', (request) => {
      const { user, visit } = visitRequest(platform, request);
      // Only the visit's preferred physician gets to read the explanation below; for them, too,
      // the request ends in a refusal.
      if (user.id !== visit.preferred_physician_id) throw forbidden();
      throw invalid('The practice platform has no telephone line, so it cannot call the patient.');
    });
  },

  switches(server, platform) {
    const rooms = videoRoomsOf(platform);

    /** Who is in a visit's room, and what their streams carry. */
    server.get('/video/:visitID', (request) =>
      [...rooms.roomOf(Number(inputOf(request).text('visitID'))).participants].map(({ admission, stream }) => ({
        userID: admission.userID,
        hasAudio: stream?.hasAudio ?? false,
        hasVideo: stream?.hasVideo ?? false,
      })),
    );

    /** Breaks a user's sockets, as a bad network would. */
    server.post('/video/:visitID/drop', (request) => {
      const input = inputOf(request);
      // For a visit without a room, `roomOf` makes an empty one, and the answer is `dropped: 0`.
      const dropped = rooms.roomOf(Number(input.text('visitID'))).participantsOf(Number(input.text('userID')));
      // Cuts the connection without a closing handshake. The participant leaves the room only
      // through the `close` event that follows, and their token stays valid, so they can come back
      // with it.
      for (const { socket } of dropped) socket.terminate();
      return { dropped: dropped.length };
    });
  },
};
