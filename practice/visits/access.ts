import type { FastifyRequest } from 'fastify';
import type { Platform } from '../area';
import type { User } from '../data/user';
import { isOpenQuickVisit, type Visit } from '../data/visit';
import { actsFor, isStaffOf, signedInUser } from '../http/authentication';
import { inputOf } from '../http/input';
import { forbidden } from '../http/refusal';

/** The patient or the patient's guarantor. */
export function isPatientSide({ data }: Platform, user: User, visit: Visit): boolean {
  return actsFor(user, data.users.require(visit.patient_id));
}

export function maySeeVisit(platform: Platform, user: User, visit: Visit): boolean {
  return (isPatientSide(platform, user, visit) && !isOpenQuickVisit(visit)) || isStaffOf(user, visit.practice_id);
}

/** By its id or its obfuscated id. */
export function findVisit({ data: { visits } }: Platform, key: string): Visit {
  return visits.find((visit) => visit.obfuscated_id === key) ?? visits.require(key);
}

/** For routes with `:visitID`: who asks, the visit, which must be open to them, and the input. */
export function visitRequest(platform: Platform, request: FastifyRequest) {
  const user = signedInUser(platform, request);
  const input = inputOf(request);
  const visit = findVisit(platform, input.text('visitID'));
  if (!maySeeVisit(platform, user, visit)) throw forbidden();
  return { user, visit, input };
}
