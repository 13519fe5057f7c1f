/*
 * Lists, invites, admits and removes the people of a visit, and lets a guest join it. Listing the
 * attendees takes two requests: the mutator flattens the first answer, then runs the participants
 * route through the same call and merges both results. The other routes send a single request,
 * with the visit's id in the path.
 */
import type { UserRecord } from '#/core/records/user';
import { route } from '../route';
import { path } from '../route-url';
import { mergeResponseData } from '../translators/merge';
import type { FlatDocument, ResourceDocument } from '../translators/resource-document';
import { mutateUserResponse, mutateVisitAttendeeMemberships, type UsersResult } from '../translators/resource-mutators';
import type { IDs, Maybe, Texts } from './arguments';

/**
 * Both ids become part of the path in the routes that take this type, so neither may be missing.
 */
type Attendee = IDs<'visitID' | 'attendeeID'>;

/**
 * `visitID` goes into the URL alone; the data carries just `kind` and `target`.
 */
interface Invitation extends IDs<'visitID'> {
  kind: 'email' | 'sms' | 'voice';
  /** An e-mail address or a telephone number. */
  target: Maybe<string>;
}

/** A refusal's body has the `status` too: "login" or "info-needed" says what the guest still has to give. */
export interface JoinAnswer {
  success?: boolean;
  status?: string;
  user?: UserRecord;
}

/**
 * Stands outside the object below because `getVisitAttendees` passes it to `call.call` as a value.
 */
const getVisitParticipants = route<IDs<'visitID'>, ResourceDocument, UsersResult>({
  required: ['visitID'],
  version: 3,
  url: ({ visitID }) => path`/visits/${visitID}/participants`,
  mutator: mutateUserResponse,
});

export const attendeeRoutes = {
  getVisitParticipants,

  getVisitAttendees: route<IDs<'visitID'>, ResourceDocument, FlatDocument>({
    required: ['visitID'],
    version: 3,
    url: ({ visitID }) => path`/visits/${visitID}/attendees`,
    // The participants are asked for only after the attendees have arrived, and the result waits
    // for both. If the second request rejects, the whole call rejects, even though the attendees
    // were read. Where both answers have the same `meta` key, the participants' value wins because
    // it is spread last.
    mutator: async (document, call) => {
      const attendees = mutateVisitAttendeeMemberships(document);
      const participants = await call.call(getVisitParticipants, { visitID: call.args.visitID });
      // Collection by collection, or the participants would replace the attendees' own users.
      return {
        data: mergeResponseData(attendees.data, participants.data),
        meta: { ...attendees.meta, ...participants.meta },
      };
    },
  }),

  inviteVisitAttendee: route<Invitation>({
    required: ['visitID', 'kind', 'target'],
    method: 'POST',
    version: 3,
    url: ({ visitID }) => path`/visits/${visitID}/attendees`,
    data: ({ kind, target }) => ({ kind, target }),
  }),

  joinVisitAttendee: route<
    Attendee & Texts<'email'> & Partial<Texts<'firstName' | 'lastName' | 'token' | 'password'>>,
    JoinAnswer
  >({
    required: ['visitID', 'attendeeID', 'email'],
    method: 'POST',
    version: 3,
    url: ({ visitID, attendeeID }) => path`/visits/${visitID}/attendees/${attendeeID}/join`,
    withoutCookies: true,
    // Besides the ids, only `email` is required. A guest may therefore send a first attempt
    // without a token or password and learn from the refusal's `status` what to add.
    data: ({ firstName, lastName, email, token, password }) => ({
      first_name: firstName,
      last_name: lastName,
      email,
      token,
      password,
    }),
  }),

  allowVisitAttendee: route<Attendee & { attendeeAgent?: unknown }>({
    required: ['visitID', 'attendeeID'],
    method: 'POST',
    version: 3,
    url: ({ visitID, attendeeID }) => path`/visits/${visitID}/attendees/${attendeeID}/allow`,
    // The agent is optional, so `attendee_agent` may be undefined here.
    data: ({ attendeeAgent }) => ({ attendee_agent: attendeeAgent }),
  }),

  /** Here `attendeeID` is the attendee's user id. */
  removeVisitAttendee: route<Attendee & Partial<Texts<'connectionID'>>>({
    required: ['visitID', 'attendeeID'],
    method: 'DELETE',
    version: 3,
    url: ({ visitID, attendeeID }) => path`/visits/${visitID}/attendees/${attendeeID}`,
    // The connection is optional as well; the attendee to remove is named by the path alone.
    data: ({ connectionID }) => ({ video_provider_connection_id: connectionID }),
  }),
};
