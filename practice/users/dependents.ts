/*
 * Creates and edits accounts that depend on another account, the guarantor's, and can split one
 * account into two. Adding and editing share one path: the form is read and checked, the save step
 * that the route hands in runs, and then the address is stored and the answer built. The transfer
 * skips the form and moves the name and birthday of an existing account to a new one.
 */
import type { FastifyInstance } from 'fastify';
import type { Platform } from '../area';
import type { User } from '../data/user';
import { mayCorrect, ownUser, signedInUser } from '../http/authentication';
import { type Input, inputOf } from '../http/input';
import { forbidden, invalid } from '../http/refusal';
import { resourceDocument } from '../http/resource-document';
import { visitRequest } from '../visits/access';
import { checkAddress, saveUserAddress } from './addresses';
import { createUser } from './create-user';
import { readPersonalDetails } from './personal-details';
import { ownUserResource, presentOwnUser, presentPatient } from './present-user';

/**
 * The order of the keys decides who wins. A timezone in fields, even a null one, replaces the
 * guarantor's, while the address, password, creator and practices come last and cannot be
 * overridden. The list of practices is copied, so that a later change to one account's list leaves
 * the other's alone.
 */
export function createDependent(platform: Platform, guarantor: User, fields: Partial<User>): User {
  return createUser(platform, {
    timezone: guarantor.timezone,
    ...fields,
    email: guarantor.email,
    password: null,
    creator_user_id: guarantor.id,
    primary_practice_id: guarantor.primary_practice_id,
    practice_ids: [...guarantor.practice_ids],
  });
}

export function addDependentRoutes(server: FastifyInstance, platform: Platform): void {
  /** Checks the whole form first, so that a refused one changes nothing. */
  function saveDependent(
    input: Input,
    save: (details: Partial<User>) => User,
    present: (platform: Platform, user: User) => object = presentOwnUser,
  ) {
    const details = readPersonalDetails(input.record('dependent'));
    const address = input.record('address');
    // Without a first line the address counts as not given, and its other parts are dropped
    // without a refusal.
    const hasAddress = Boolean(address.text('line1'));
    if (hasAddress) checkAddress(address);

    const dependent = save(details);
    if (hasAddress) saveUserAddress(platform, dependent, address);
    return {
      dependent: present(platform, dependent),
      address: platform.data.addresses.get(dependent.address_id),
    };
  }

  server.post('/api/v2/current_user/:userID/dependents.json', (request) => {
    const input = inputOf(request);
    const guarantor = signedInUser(platform, request);
    if (guarantor.id !== input.number('userID') || guarantor.role !== 'patient') throw forbidden();
    return saveDependent(input, (details) => createDependent(platform, guarantor, details));
  });

  // The practice booked a visit under a child's name and a parent's e-mail address: the two become two people.
  server.post('/api/v2/visits/:visitID/transfer_to_new_dependent', (request) => {
    const { user, visit } = visitRequest(platform, request);
    if (visit.patient_id !== user.id) throw forbidden();
    // Both conditions must hold for a transfer: the user has not confirmed a profile yet, and the
    // visit still waits for confirmation.
    if (user.profile_valid_at || !visit.needs_patient_confirmation) throw invalid('The visit cannot be transferred.');

    const { first_name, last_name, dob } = user;
    const dependent = createDependent(platform, user, { first_name, last_name, dob });
    // The dependent has its copy by now. The account keeps its e-mail address and password and
    // becomes the guarantor, with a name still to be filled in.
    Object.assign(user, { first_name: '', last_name: '', dob: null });
    visit.patient_id = dependent.id;
    return { dependent: presentOwnUser(platform, dependent) };
  });

  server.patch('/api/v2/current_user/:userID/dependents/:dependentID', (request) => {
    const input = inputOf(request);
    const child = platform.data.users.require(input.text('dependentID'));
    const isEnteredByStaff = mayCorrect(signedInUser(platform, request), child);
    const dependent = isEnteredByStaff ? child : ownUser(platform, request, child.id);
    const present = isEnteredByStaff ? presentPatient : presentOwnUser;
    // Only the fields that the form holds are in the details, so the others keep their values.
    return saveDependent(input, (details) => Object.assign(dependent, details), present);
  });

  server.get('/api/v3/current_user/:userID/dependents/:dependentID', (request) => {
    const dependent = ownUser(platform, request, inputOf(request).text('dependentID'));
    return resourceDocument(ownUserResource(platform, dependent));
  });
}
