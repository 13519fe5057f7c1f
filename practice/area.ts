import type { FastifyInstance } from 'fastify';
import type { Data } from './data/data';
import type { User } from './data/user';
import type { Visit } from './data/visit';
import type { PushHub } from './push/hub';

/** What every area works with. One per started platform. */
export interface Platform {
  readonly data: Data;
  readonly push: PushHub;
  /** The password of the seeded accounts, and of made people who name none. */
  readonly password: string;
  /** Prints a line for the person at the terminal. */
  readonly print: (line: string) => void;
  readonly areas: readonly Area[];
  /** Known once the server listens, which is before any seed runs. */
  origin: string;
}

/** One subject of the platform. Listed in `areas.ts`. */
export interface Area {
  /** Adds the area's routes, with their whole paths. */
  routes?(server: FastifyInstance, platform: Platform): void;
  /** Adds the area's test switches. Their paths are put under `/__test`. */
  switches?(server: FastifyInstance, platform: Platform): void;
  /** Fills the demo practice, in the order of `areas.ts`. */
  seed?(platform: Platform): void;
  /** Runs for every new user: seeded, registered, dependent or made by a test. */
  userCreated?(user: User, platform: Platform): void;
  /** Runs for a visit that a seed or a test made, whose intake document no app has written. */
  visitStaged?(visit: Visit, reason: string, platform: Platform): void;
  /** Runs after each change of a visit's state. */
  visitMoved?(visit: Visit, platform: Platform): void;
}

/** State that one area keeps to itself: `const blobsOf = areaState(() => new Map())`, then `blobsOf(platform)`. */
export function areaState<State>(create: () => State): (platform: Platform) => State {
  const states = new WeakMap<Platform, State>();
  return (platform) => {
    const state = states.get(platform) ?? create();
    states.set(platform, state);
    return state;
  };
}
