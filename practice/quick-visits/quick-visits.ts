/*
 * Opens and ends quick visits and holds what joining them needs as well: finding the visit,
 * checking for its provider, listing attendees and pushing news to a guest. There are two ways to
 * a visit. Holders of the link come through findQuickVisit, which asks for no sign-in, and the
 * provider's steps go through providerRequest. Opening and ending both change the state with
 * moveVisit, which needs the visit to be stored already.
 */
import type { FastifyRequest } from 'fastify';
import type { PushEvent } from '#/core/records/push-events';
import type { Platform } from '../area';
import { fullName, isProvider, type User } from '../data/user';
import { FINISHED_STATES, type Visit } from '../data/visit';
import { createGuestUser, type Guest, guestsIn, readEmail } from '../guests/guests';
import { presentGuestUser } from '../guests/present-guest';
import { accessibleUser, isStaffOf, signedInUser } from '../http/authentication';
import { Input, inputOf } from '../http/input';
import { forbidden, invalid, notFound } from '../http/refusal';
import { appLink, sendMessage } from '../outbox/outbox';
import { userChannel } from '../push/channels';
import { visitRequest } from '../visits/access';
import { moveVisit } from '../visits/announce';
import { draftVisit } from '../visits/create-visit';
import { presentVisit } from '../visits/present-visit';

/** By the obfuscated id alone: the other id could be counted up. */
export function findQuickVisit({ data: { visits } }: Platform, request: FastifyRequest): Visit {
  const key = inputOf(request).text('visitID');
  const visit = visits.find(({ kind, obfuscated_id }) => kind === 'quick' && obfuscated_id === key);
  if (!visit) throw notFound('Visit');
  return visit;
}

/** For the steps that only the visit's provider takes. */
export function providerRequest(platform: Platform, request: FastifyRequest) {
  const { user, visit, input } = visitRequest(platform, request);
  if (visit.kind !== 'quick') throw invalid('This is no quick visit.');
  // Access to the visit isn't enough: a colleague from the same practice is turned away here.
  if (user.id !== visit.preferred_physician_id) throw forbidden();
  return { user, visit, input };
}

const isWaiting = ({ status }: Guest) => status === 'waiting_for_permission';

/**
 * Includes guests who had been let in and were put on hold, since they get the same status back.
 */
export function guestsWaitingIn(platform: Platform, visit: Visit): Guest[] {
  return guestsIn(platform, visit).filter(isWaiting);
}

/** Whom the visit was meant for, who is in it and who waits: for its provider alone. */
export function presentAttendees(platform: Platform, visit: Visit, provider: User) {
  const present = (id: number) => presentGuestUser(platform, platform.data.users.require(id), provider);
  const meant = platform.data.users.require(visit.patient_id);
  // A patient chosen from the practice has the role 'patient', as readPatient insists, and
  // somebody typed in is made a guest user. The role thus tells which of the two lists gets the
  // one entry; the other stays empty.
  const isNew = meant.role === 'attendee';
  // The person the visit was meant for is listed whether they have joined or not. Guests appear
  // under waiting or permitted by their status, the latter as bare user ids, and removed ones
  // under neither.
  return {
    new: isNew ? [present(meant.id)] : [],
    existing: isNew ? [] : [present(meant.id)],
    waiting_to_join: guestsWaitingIn(platform, visit).map(({ user_id }) => present(user_id)),
    permitted: guestsIn(platform, visit)
      .filter(({ status }) => status === 'allowed')
      .map(({ user_id }) => user_id),
  };
}

/** The patient whom the provider chose, or somebody new, whose name and address the provider has typed. */
function readPatient(platform: Platform, request: FastifyRequest, visit: Pick<Visit, 'practice_id'>): User {
  const attendees = inputOf(request).record('attendees');
  // Only the first entry counts, and a chosen patient goes before a typed one: if both lists are
  // filled, `new` is ignored.
  const [existing] = attendees.list('existing');
  if (existing) {
    const patient = accessibleUser(platform, request, existing);
    // Staff can have access to people who aren't patients, so the role is checked separately.
    if (patient.role !== 'patient') throw invalid('The attendee is no patient.');
    return patient;
  }
  const typed = new Input(attendees.list('new')[0]);
  const [first_name, last_name] = [typed.requiredText('first_name'), typed.requiredText('last_name')];
  // The address is read before the call is made, so a refused one leaves no user behind.
  return createGuestUser(platform, visit, { first_name, last_name, email: readEmail(typed.text('email')) });
}

/** Opens a visit on the spot, and sends the link with which anybody may ask to join it. */
export function createQuickVisit(platform: Platform, request: FastifyRequest) {
  const provider = signedInUser(platform, request);
  const input = inputOf(request);
  const practice = platform.data.practices.require(input.text('practice_id'));
  // All checks on the provider and the practice come before readPatient, which may add a user: a
  // refused request must not leave one.
  if (!isProvider(provider) || !isStaffOf(provider, practice.id)) throw forbidden();
  // Staff of the practice can't open a visit in a colleague's name.
  if (input.number('preferred_physician_id') !== provider.id) throw forbidden();
  if (!practice.preferences.quickvisits_enabled) throw invalid('This practice holds no quick visits.');

  const patient = readPatient(platform, request, { practice_id: practice.id });
  const visit = platform.data.visits.add(draftVisit(platform, { practice, patient, provider }, { kind: 'quick' }));
  // The other areas see the visit once it is stored but before it is submitted, so whatever they
  // add is there when the move is announced. Areas without this hook are skipped.
  for (const area of platform.areas) area.visitStaged?.(visit, 'Quick visit', platform);
  moveVisit(platform, visit, 'submitted', provider);

  const code = visit.obfuscated_id;
  const link = appLink('launch', { quickVisitID: code });
  sendMessage(platform, { primary_practice_id: practice.id }, { kind: 'quick_visit', to: patient.email, link, code });
  return {
    visit: {
      ...presentVisit(platform, visit),
      visit_id: visit.id,
      physician_id: provider.id,
      dynamic_data: { attendees: presentAttendees(platform, visit, provider) },
    },
  };
}

/** Ends the visit for everybody. One that nobody was let into didn't take place. */
export function completeQuickVisit(platform: Platform, request: FastifyRequest) {
  const { user, visit } = providerRequest(platform, request);
  // Ending a visit twice is harmless: the second request moves nothing and reports the state it
  // finds. The state in the answer is read after the move, so it is the new one.
  if (!FINISHED_STATES.includes(visit.state))
    moveVisit(platform, visit, visit.started_at ? 'completed' : 'canceled', user);
  return { success: true, state: visit.state };
}

/** Tells a guest how things stand for them. */
export function tellGuest(platform: Platform, visit: Visit, guest: Guest, event: PushEvent): void {
  const user = platform.data.users.require(guest.user_id);
  const { id, obfuscated_id } = visit;
  // Goes to the guest's own channel, which join handed them, so other guests of the visit don't
  // hear it.
  platform.push.trigger(userChannel(user), event, { visit_id: id, obfuscated_id });
}

/**
 * Holds only what anybody with the link may see, so a field added here is shown to strangers too.
 * The caller chooses the picture's size through `pictureOf`, and trim removes the blank that an
 * empty prefix would leave before the name.
 */
export function presentHost(platform: Platform, visit: Visit, pictureOf: (user: User) => string | null) {
  const provider = platform.data.users.require(visit.preferred_physician_id);
  return {
    physician_name: `${provider.prefix} ${fullName(provider)}`.trim(),
    physician_avatar_url: pictureOf(provider),
    practice_handle: platform.data.practices.require(visit.practice_id).handle,
  };
}
