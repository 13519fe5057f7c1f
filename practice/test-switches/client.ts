import type { PushEvent } from '#/core/records/push-events';
import type { User } from '../data/user';
import type { Visit, VisitState } from '../data/visit';
import type { ErrorReport } from '../error-reports/error-reports';
import { SCOPE_HEADER } from '../http/scope-header';
import type { OutboxMessage } from '../outbox/outbox';
import { toStoredText } from '../vault/vaults';
import type { FaultPlan, LoggedRequest, MadePractice, PracticePlan, VisitPlan } from './plans';
import { requestJSON } from './request-json';

/** The test switches of the platform at `origin`. */
export class TestSwitches {
  constructor(readonly origin: string) {}

  /** A practice of its own for one test: what the plan asked for under its keys, and the practice's switches. */
  async makePractice<Person extends string = never, Type extends string = 'general', Key extends string = never>(
    plan: PracticePlan<Person, Type, Key> = {},
  ): Promise<TestPractice<Person, Type, Key>> {
    const made = await this.call<MadePractice<Person, Type, Key>>('POST', '/practices', plan);
    return Object.assign(this.practice(made.handle), made);
  }

  /** The switches of a practice that exists, such as the seeded one. */
  practice(handle: string): PracticeSwitches {
    return new PracticeSwitches(this, handle);
  }

  async push(channel: string, event: PushEvent, data: object = {}): Promise<void> {
    await this.call('POST', `/channels/${channel}/events`, { event, data });
  }

  /** Poll it before a push, which reaches only those who already listen. */
  async countSubscribers(channel: string): Promise<number> {
    return (await this.call<{ count: number }>('GET', `/channels/${channel}/subscribers`)).count;
  }

  /** Ends the push connections that listen on the person's channel. The app then connects again. */
  async dropConnections(person: { channel: string }): Promise<number> {
    return (await this.call<{ count: number }>('DELETE', `/channels/${person.channel}/subscribers`)).count;
  }

  /** Lets the person's tokens and cookies expire. */
  async endSessions(person: { id: number }): Promise<void> {
    await this.call('DELETE', `/users/${person.id}/sessions`);
  }

  /** Puts the visit in any state and pushes the change, as if `initiator` had made it. */
  moveVisit(visit: { id: number }, state: VisitState, initiator?: { id: number }): Promise<Visit> {
    return this.call('PUT', `/visits/${visit.id}/state`, { state, initiatorID: initiator?.id });
  }

  /** A vault document's stored text, and what that reads as. */
  readDocument(documentID: string): Promise<{ text: string; document: unknown }> {
    return this.call('GET', `/vault/documents/${documentID}`);
  }

  /** Replaces a vault document: with a record as the app would store it, with a text as it stands. */
  async writeDocument(documentID: string, content: object | string): Promise<void> {
    const text = typeof content === 'string' ? content : toStoredText(content);
    await this.call('POST', `/vault/documents/${documentID}`, { text });
  }

  /** Any switch, by its path under `/__test`. */
  async call<Answer>(method: string, path: string, body?: object): Promise<Answer> {
    const answer = await requestJSON<Answer>(method, `${this.origin}/__test${path}`, body);
    if (answer.status >= 400) throw new Error(`The switch ${method} ${path} failed: ${JSON.stringify(answer.body)}`);
    return answer.body;
  }
}

/** Reads and disturbs the traffic of one practice alone. */
export class PracticeSwitches {
  /** Send these with every request, so that anonymous ones count as this practice's too. */
  readonly headers: Record<string, string>;

  constructor(
    readonly switches: TestSwitches,
    readonly handle: string,
  ) {
    this.headers = { [SCOPE_HEADER]: handle };
  }

  outbox(): Promise<OutboxMessage[]> {
    return this.call('GET', 'outbox');
  }

  requests(): Promise<LoggedRequest[]> {
    return this.call('GET', 'requests');
  }

  analytics(): Promise<Record<string, unknown>[]> {
    return this.switches.call('GET', `/analytics?practice=${this.handle}`);
  }

  errorReports(): Promise<ErrorReport[]> {
    return this.switches.call('GET', `/error-reports?practice=${this.handle}`);
  }

  /** As the platform holds them now. */
  storedUsers(): Promise<Omit<User, 'password'>[]> {
    return this.call('GET', 'users');
  }

  /** As the platform holds them now. */
  storedVisits(): Promise<Visit[]> {
    return this.call('GET', 'visits');
  }

  /** Files a visit and pushes its state, as if it had just got there. */
  addVisit(plan: VisitPlan): Promise<Visit> {
    return this.call('POST', 'visits', plan);
  }

  async setPreferences(preferences: Record<string, unknown>): Promise<void> {
    await this.call('PATCH', 'preferences', { preferences });
  }

  /** Makes the next calls of a route fail or be late: `failNext('POST /visits.json', { answer: 'drop' })`. */
  async failNext(route: string, fault: Omit<FaultPlan, 'route'> = {}): Promise<void> {
    await this.call('POST', 'faults', { ...fault, route });
  }

  async clearFaults(): Promise<void> {
    await this.call('DELETE', 'faults');
  }

  private call<Answer>(method: string, subject: string, body?: object): Promise<Answer> {
    return this.switches.call(method, `/practices/${this.handle}/${subject}`, body);
  }
}

export type TestPractice<
  Person extends string = string,
  Type extends string = string,
  Key extends string = string,
> = PracticeSwitches & MadePractice<Person, Type, Key>;
