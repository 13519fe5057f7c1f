import type { Practice } from './practice';
import type { ScheduleBlock } from './schedule-block';
import { Table } from './table';
import type { Address, User } from './user';
import type { Visit } from './visit';
import type { Membership, VisitType } from './visit-type';

/** The records that several areas share. What only one area needs lies in its `areaState`. */
export class Data {
  readonly users = new Table<User>('User');
  readonly practices = new Table<Practice>('Practice');
  readonly addresses = new Table<Address>('Address');
  readonly scheduleBlocks = new Table<ScheduleBlock>('Schedule block');
  readonly visitTypes = new Table<VisitType>('Visit type');
  readonly memberships = new Table<Membership>('Membership');
  readonly visits = new Table<Visit>('Visit');
  /** User ids by session token. The cookie holds the same token. */
  readonly sessions = new Map<string, number>();
  private lastID = 1000;

  /** One counter for all tables, so that an id used for the wrong kind of record finds nothing. */
  nextID(): number {
    return ++this.lastID;
  }

  /** The account of that address, never one of its dependents. A visit's guest has an address, but no account. */
  accountByEmail(email: string): User | undefined {
    const wanted = email.trim().toLowerCase();
    return this.users.find(
      (user) => user.email === wanted && user.creator_user_id === null && user.role !== 'attendee',
    );
  }

  practiceByHandle(handle: string): Practice | undefined {
    const wanted = handle.toLowerCase();
    return this.practices.find((practice) => practice.handle === wanted);
  }

  endSessionsOf(user: User, except?: string): void {
    for (const [token, userID] of this.sessions)
      if (userID === user.id && token !== except) this.sessions.delete(token);
  }

  dependentsOf(guarantor: User): User[] {
    return this.users.filter((user) => user.creator_user_id === guarantor.id);
  }

  membersOf(practice: Practice): User[] {
    return this.users.filter((user) => user.practice_ids.includes(practice.id));
  }
}
