/*
 * Turns a plan into a practice with people, visit types and visits, and hands back the IDs, tokens
 * and channels a caller needs. The maker keeps each person and visit type under its plan key, and
 * later steps look them up there, so people come first, then visit types, then visits. Makers are
 * stored by practice handle so that a visit can still be added once the practice stands.
 */
import { areaState, type Platform } from '../area';
import type { Practice } from '../data/practice';
import { randomHex } from '../data/tokens';
import { fullName, isProvider, type User } from '../data/user';
import type { Visit } from '../data/visit';
import type { VisitType } from '../data/visit-type';
import { openSession } from '../http/authentication';
import { invalid } from '../http/refusal';
import { createPractice } from '../practices/create-practice';
import { practiceChannel, userChannel } from '../push/channels';
import { matchRecord } from '../record-match/record-match';
import { createUser } from '../users/create-user';
import { lock } from '../users/credentials';
import { enrollDependent, enrollPerson } from '../users/enroll-person';
import { invite } from '../users/registration';
import { createVisitType, offerVisitType } from '../visit-types/offers';
import { stageVisit } from '../visits/create-visit';
import type { MadePerson, MadePractice, PersonPlan, PracticePlan, VisitPlan, VisitTypePlan } from './plans';

/** Builds one practice from its plan, and remembers the keys for visits that are added later. */
class PracticeMaker {
  private readonly people = new Map<string, User>();
  private readonly visitTypes = new Map<string, VisitType>();

  constructor(
    private readonly platform: Platform,
    private readonly practice: Practice,
  ) {}

  addPerson(key: string, plan: PersonPlan): MadePerson {
    const { platform } = this;
    const user = this.createPerson(key, plan);
    // Insertion order matters: a visit without a patient or provider key takes the first fitting
    // person in this map.
    this.people.set(key, user);
    if (plan.locked) lock(user);
    if (plan.recordMatch) matchRecord(platform, user, plan.recordMatch);
    // Only an explicit false clears the confirmation; leaving onCall out changes nothing.
    if (plan.onCall === false) user.available_last_confirmed_at = null;
    if (plan.stage === 'invited') invite(platform, user);

    // A dependent signs in through the account that created it, so password and token come from
    // there. Anyone without a creator is their own account.
    const account = platform.data.users.get(user.creator_user_id) ?? user;
    return {
      id: user.id,
      email: user.email,
      password: account.password ?? '',
      fullName: fullName(user),
      token: openSession(platform, account),
      channel: userChannel(user),
      vaultID: user.vault_vault_id,
      healthDocumentID: user.vault_health_doc_id,
      vaultAccessToken: user.vault_access_token,
    };
  }

  /**
   * The default is worked out at the call, so it covers just the providers added so far. An empty
   * list is not the default: it offers the type through nobody.
   */
  addVisitType(key: string, { providers = this.listProviders(), ...fields }: VisitTypePlan) {
    const visitType = createVisitType(this.platform, this.practice, fields);
    this.visitTypes.set(key, visitType);
    // Both forms become pairs of key and settings: ["bob"] turns into [["bob", {}]], while an
    // object already carries settings for each key.
    const offers = Array.isArray(providers)
      ? providers.map((provider) => [provider, {}] as const)
      : Object.entries(providers);
    for (const [provider, settings] of offers)
      offerVisitType(this.platform, visitType, pick(this.people, provider), settings);
    return { id: visitType.id, name: visitType.name };
  }

  /**
   * Whatever is left after the three keys, such as state or reason, goes to stageVisit as it
   * stands.
   */
  addVisit({ patient, provider, visitType, ...stage }: VisitPlan): Visit {
    const parties = {
      practice: this.practice,
      patient: pick(this.people, patient, (user) => user.role === 'patient'),
      provider: pick(this.people, provider, isProvider),
    };
    return stageVisit(this.platform, parties, { ...stage, visit_type_id: pick(this.visitTypes, visitType).id });
  }

  private listProviders(): string[] {
    return [...this.people].flatMap(([key, user]) => (isProvider(user) ? key : []));
  }

  /**
   * Takes one of three ways: a dependent under its guarantor, an enrolled person, or a bare user
   * for the other stages. The guarantor is looked up among people already made, so it must stand
   * earlier in the plan.
   */
  private createPerson(key: string, plan: PersonPlan): User {
    const { platform, practice } = this;
    // The underscored names are taken out only to keep them from fields, which is spread into the
    // new user; addPerson acts on them afterwards.
    const {
      guarantor,
      stage = 'enrolled',
      locked: _locked,
      onCall: _onCall,
      recordMatch: _recordMatch,
      ...fields
    } = plan;
    const first_name = key.charAt(0).toUpperCase() + key.slice(1);
    if (guarantor) return enrollDependent(platform, pick(this.people, guarantor), { first_name, ...fields });

    const email = fields.email ?? `${key}@${practice.handle}.example.test`;
    if (platform.data.accountByEmail(email)) throw invalid(`${email} has already been taken`);
    // Plan fields come after the defaults and so win over them, but the e-mail checked above comes
    // last.
    if (stage === 'enrolled')
      return enrollPerson(platform, practice, { first_name, last_name: 'Sample', ...fields, email });

    const password = stage === 'invited' ? null : platform.password;
    return createUser(platform, { password, ...fields, email, primary_practice_id: practice.id });
  }
}

/**
 * With a key, only that row will do and fits isn't consulted; without one, the first row that fits
 * is taken. Finding none is refused either way.
 */
function pick<Row>(rows: Map<string, Row>, key?: string, fits: (row: Row) => boolean = () => true): Row {
  const row = key ? rows.get(key) : [...rows.values()].find(fits);
  if (!row) throw invalid(key ? `The plan has no "${key}".` : 'A visit needs a patient, a provider and a visit type.');
  return row;
}

function mapEntries<Plan, Made>(
  plans: Record<string, Plan>,
  make: (key: string, plan: Plan) => Made,
): Record<string, Made> {
  return Object.fromEntries(Object.entries(plans).map(([key, plan]) => [key, make(key, plan)]));
}

export const makersByHandle = areaState(() => new Map<string, PracticeMaker>());

export function makePractice(platform: Platform, plan: PracticePlan): MadePractice {
  const { people = {}, visitTypes = { general: {} }, visits = {}, ...fields } = plan;
  // A random handle keeps practices apart when the plan names none; a handle or name in the plan
  // replaces these defaults.
  const practice = createPractice(platform, { handle: randomHex(10), name: 'Maple Street Clinic', ...fields });
  const maker = new PracticeMaker(platform, practice);
  makersByHandle(platform).set(practice.handle, maker);

  // The order of these properties is the order of work: visit types need the people for their
  // offers, and visits need both.
  return {
    id: practice.id,
    handle: practice.handle,
    name: practice.name,
    channel: practiceChannel(practice),
    people: mapEntries(people, (key, person) => maker.addPerson(key, person)),
    visitTypes: mapEntries(visitTypes, (key, visitType) => maker.addVisitType(key, visitType)),
    visits: mapEntries(visits, (_key, visit) => maker.addVisit(visit)),
  };
}
