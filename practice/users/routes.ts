/*
 * Puts the user routes together: those of the neighbouring modules, and the ones for profiles,
 * credentials and search that are defined here. A profile change finds the user, reads the form,
 * assigns the details to the stored user object and builds the answer from that same object, so
 * there is no separate save step. Staff who may correct a patient take a branch of their own with
 * a narrower answer. Password and address changes ask for the current password first.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { Area, Platform } from '../area';
import { fullName, isProvider, type User } from '../data/user';
import { visitOfGuest } from '../guests/guests';
import { currentPractice, isStaffOf, mayCorrect, ownUser, sessionTokenOf, signedInUser } from '../http/authentication';
import { Input, inputOf } from '../http/input';
import { matchesSearch, pageByOffset } from '../http/paging';
import { forbidden, invalid } from '../http/refusal';
import { resourceDocument } from '../http/resource-document';
import { recordAgreement } from '../practices/membership';
import { addAddressRoutes } from './addresses';
import { addAvatarRoutes } from './avatars';
import { choosePassword, endSessions, readUnusedEmail } from './credentials';
import { addDependentRoutes } from './dependents';
import { readPersonalDetails } from './personal-details';
import { ownUserResource, presentOwnUser, presentPatient, userResource } from './present-user';
import { addPasswordResetRoutes, addUnlockRoutes } from './recovery';
import { addRegistrationRoutes } from './registration';
import { seedPeople } from './seed';
import { addStaffRegistrationRoutes, correctPatient, searchableTexts } from './staff-registration';

function addProfileRoutes(server: FastifyInstance, platform: Platform): void {
  const { data } = platform;
  const userInPath = (request: FastifyRequest) => ownUser(platform, request, inputOf(request).text('userID'));
  const userAnswer = (user: User) => ({
    current_user: presentOwnUser(platform, user),
    address: data.addresses.get(user.address_id),
  });

  server.get('/api/v3/current_user', (request) => {
    const { attributes, ...resource } = ownUserResource(platform, signedInUser(platform, request));
    // A session that has joined a visit as a guest returns to that visit instead of the account's
    // own. This hangs on the session token, so other sessions of the same user are unaffected.
    // Without such a visit the spread adds nothing.
    const joined = visitOfGuest(platform, sessionTokenOf(request));
    return resourceDocument({
      ...resource,
      attributes: { ...attributes, ...(joined && { current_visit_id: joined.id }) },
    });
  });

  server.get('/api/v2/current_user', (request) => userAnswer(signedInUser(platform, request)));

  server.patch('/api/v2/current_user/:userID', (request) => {
    const details = inputOf(request).record('current_user');
    const subject = data.users.require(inputOf(request).text('userID'));
    // Staff corrections are handled first, because the path then names someone other than the
    // signed-in user.
    if (mayCorrect(signedInUser(platform, request), subject)) {
      correctPatient(platform, subject, details);
      return { current_user: presentPatient(platform, subject) };
    }
    // Arguments are evaluated from left to right: the user is looked up first, then the form is
    // checked, and only then is anything assigned. A refused form changes nothing.
    return userAnswer(Object.assign(userInPath(request), readPersonalDetails(details)));
  });

  server.put('/api/v2/users/:userID', (request) => {
    const user = userInPath(request);
    const details = readPersonalDetails(inputOf(request));
    // A zone that is chosen for good is the account's zone from then on.
    if (details.timezone_override) details.timezone = details.timezone_override;
    return userAnswer(Object.assign(user, details));
  });

  server.put('/api/v3/current_user/welcome', (request) => {
    const user = ownUser(platform, request, inputOf(request).text('user_id'));
    // Keeps the time of the first confirmation when the request is repeated.
    user.profile_valid_at ??= new Date().toISOString();
    return resourceDocument(ownUserResource(platform, user));
  });

  server.post('/api/v2/current_user/:userID/set_location_override.json', (request) => {
    const user = userInPath(request);
    const state = inputOf(request).requiredText('state_code');
    const practice = currentPractice(platform, request, user);
    // From here on isLocationBlocked goes by this state before it looks at the address. The
    // preferences are replaced by a new object, so anything that still holds the former one
    // doesn't change.
    user.preferences = { ...user.preferences, location_override: state };
    recordAgreement(user, 'location_override', practice.id);

    const serving = data.membersOf(practice).filter((member) => isProvider(member) && servesState(member, state));
    return { practice_members_ids: serving.map((member) => member.id) };
  });
}

/**
 * A provider without a list serves every state. With OR and WA listed, OR passes and CA doesn't.
 */
function servesState(provider: User, state: string): boolean {
  const states = new Input(provider.preferences.locations_served).list('states');
  return states.length === 0 || states.includes(state);
}

function addCredentialRoutes(server: FastifyInstance, platform: Platform): void {
  function confirmedUser(request: FastifyRequest): User {
    const input = inputOf(request);
    const user = ownUser(platform, request, input.text('userID'));
    // The input gives a string, so an account whose password is null cannot pass this check.
    if (user.password !== input.text('current_password')) throw invalid('Current password is invalid');
    return user;
  }

  server.put('/api/v2/current_user/:userID/update_password', (request) => {
    const user = confirmedUser(request);
    choosePassword(user, inputOf(request));
    // Runs after the new password has been accepted, and spares the session that made the change.
    endSessions(platform, user, sessionTokenOf(request));
    return { success: true };
  });

  server.put('/api/v2/current_user/:userID/update_email', (request) => {
    const user = confirmedUser(request);
    // The user is passed as the owner, so that entering the present address again isn't refused as
    // taken.
    const email = readUnusedEmail(platform, inputOf(request), user);
    // Dependents are created with the guarantor's address, so it has to change for the whole
    // family at once.
    for (const person of [user, ...platform.data.dependentsOf(user)]) person.email = email;
    return { success: true };
  });
}

function addSearchRoutes(server: FastifyInstance, platform: Platform): void {
  // Registers one search route for each kind. The role both filters the members and decides who
  // may search.
  for (const [kind, role] of [
    ['patients', 'patient'],
    ['providers', 'physician'],
  ]) {
    server.put(`/api/v3/${kind}/search`, (request) => {
      const user = signedInUser(platform, request);
      const input = inputOf(request);
      const practice =
        platform.data.practices.get(input.text('practice_id')) ?? currentPractice(platform, request, user);
      // Patients can be searched only by the practice's staff, its providers by anyone who belongs
      // to it.
      const allowed = role === 'patient' ? isStaffOf(user, practice.id) : user.practice_ids.includes(practice.id);
      if (!allowed) throw forbidden();

      // The sort works in place, on the new array that filter returns. It comes before the paging,
      // so that the pages follow the order of the names.
      const found = platform.data
        .membersOf(practice)
        .filter((member) => member.role === role && matchesSearch(input.text('search'), ...searchableTexts(member)))
        .sort((a, b) => fullName(a).localeCompare(fullName(b)));
      const { rows, meta } = pageByOffset(found, input);
      return resourceDocument(
        rows.map((member) => userResource(platform, member)),
        meta,
      );
    });
  }
}

export const usersArea: Area = {
  routes(server, platform) {
    addRegistrationRoutes(server, platform);
    addStaffRegistrationRoutes(server, platform);
    addPasswordResetRoutes(server, platform);
    addUnlockRoutes(server, platform);
    addProfileRoutes(server, platform);
    addCredentialRoutes(server, platform);
    addAddressRoutes(server, platform);
    addDependentRoutes(server, platform);
    addAvatarRoutes(server, platform);
    addSearchRoutes(server, platform);
  },
  seed: seedPeople,
};
