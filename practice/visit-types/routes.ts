import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { Area, Platform } from '../area';
import type { Practice } from '../data/practice';
import { fullName, isStaff, type User } from '../data/user';
import type { Membership, VisitType } from '../data/visit-type';
import { currentPractice, ownUser, signedInUser } from '../http/authentication';
import { Input, inputOf } from '../http/input';
import { matchesSearch, pageByOffset } from '../http/paging';
import { notFound } from '../http/refusal';
import { type Resource, resourceDocument } from '../http/resource-document';
import { accessiblePractices, partnersOf } from '../practices/membership';
import { schedulabilityOf } from '../providers/schedule';
import { findMembership } from './offers';
import { seedVisitTypes } from './seed';

const isOnCall = (provider: User) => provider.available_last_confirmed_at !== null;

function membershipsOf({ data }: Platform, visitType: VisitType): Membership[] {
  return data.memberships.filter((membership) => membership.visit_type_id === visitType.id);
}

function visitTypeResource(platform: Platform, visitType: VisitType): Resource {
  const { settings, ...fields } = visitType;
  const providers = membershipsOf(platform, visitType).map(({ user_id }) => platform.data.users.require(user_id));
  const attributes = {
    ...settings,
    ...fields,
    has_available_providers: providers.some((provider) => isOnCall(provider) || schedulabilityOf(platform, provider)),
    first_available_provider: providers.find(isOnCall)?.id ?? null,
  };
  return { type: 'visit_type', attributes };
}

function membershipResource({ settings, ...fields }: Membership): Resource {
  const attributes = { status: 'active', unschedulable_for_patients: false, ...settings, ...fields };
  return { type: 'visit_type_membership', attributes };
}

function visibleVisitTypes(platform: Platform, request: FastifyRequest): VisitType[] {
  const practices = accessiblePractices(platform, signedInUser(platform, request));
  return platform.data.visitTypes.filter((visitType) => practices.some(({ id }) => id === visitType.practice_id));
}

function visibleVisitType(platform: Platform, request: FastifyRequest, field: string): VisitType {
  const visitType = visibleVisitTypes(platform, request).find(({ id }) => id === inputOf(request).number(field));
  if (!visitType) throw notFound('Visit type');
  return visitType;
}

/** The current practice and, for a patient, those of its partners that the patient has joined. */
function offeringPractices(platform: Platform, request: FastifyRequest): Practice[] {
  const user = signedInUser(platform, request);
  const practice = currentPractice(platform, request, user);
  if (isStaff(user)) return [practice];

  const patient = ownUser(platform, request, inputOf(request).text('user_id') || user.id);
  return [practice, ...partnersOf(platform, practice).filter(({ id }) => patient.practice_ids.includes(id))];
}

function addVisitTypeRoutes(server: FastifyInstance, platform: Platform): void {
  const list = (visitTypes: VisitType[]) =>
    resourceDocument(
      visitTypes.map((visitType) => visitTypeResource(platform, visitType)),
      { total: visitTypes.length },
    );

  server.get('/api/v3/visit_types', (request) => {
    const practiceIDs = offeringPractices(platform, request).map(({ id }) => id);
    return list(
      platform.data.visitTypes.filter(
        ({ practice_id, status }) => practiceIDs.includes(practice_id) && status === 'published',
      ),
    );
  });

  server.get('/api/v3/visit_types/:visitTypeID', (request) =>
    resourceDocument(visitTypeResource(platform, visibleVisitType(platform, request, 'visitTypeID'))),
  );

  server.put('/api/v3/visit_types/bulk_show', (request) => {
    const ids = inputOf(request).list('ids').map(Number);
    return list(visibleVisitTypes(platform, request).filter(({ id }) => ids.includes(id)));
  });
}

function addMembershipRoutes(server: FastifyInstance, platform: Platform): void {
  /** `total` counts the memberships before any search. */
  function list(request: FastifyRequest, memberships: Membership[], total = memberships.length) {
    const { rows } = pageByOffset(memberships, inputOf(request));
    return resourceDocument(rows.map(membershipResource), { total, total_in_set: memberships.length });
  }

  server.get('/api/v3/visit_types/:visitTypeID/visit_type_memberships', (request) =>
    list(request, membershipsOf(platform, visibleVisitType(platform, request, 'visitTypeID'))),
  );

  server.put('/api/v3/visit_type_memberships/search_by_provider_name', (request) => {
    const search = inputOf(request).text('search');
    const memberships = membershipsOf(platform, visibleVisitType(platform, request, 'visit_type_id'));
    return list(
      request,
      memberships.filter(({ user_id }) => matchesSearch(search, fullName(platform.data.users.require(user_id)))),
      memberships.length,
    );
  });

  server.put('/api/v3/visit_type_memberships/bulk_show', (request) => {
    const visible = visibleVisitTypes(platform, request).map(({ id }) => id);
    const memberships = inputOf(request)
      .list('visit_type_and_provider_pairs')
      .map((pair) => new Input(pair))
      .flatMap((pair) => findMembership(platform, pair.text('visit_type_id'), pair.text('provider_id')) ?? [])
      .filter((membership) => visible.includes(membership.visit_type_id));
    return list(request, [...new Set(memberships)]);
  });
}

export const visitTypesArea: Area = {
  routes(server, platform) {
    addVisitTypeRoutes(server, platform);
    addMembershipRoutes(server, platform);
  },
  seed: seedVisitTypes,
};
