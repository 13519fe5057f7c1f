import { joinTables } from '#/core/utils/records';
import * as addresses from './models/addresses';
import * as cart from './models/cart';
import * as channels from './models/channels';
import * as chat from './models/chat';
import * as openWrites from './models/open-writes';
import * as pharmacies from './models/pharmacies';
import * as phi from './models/phi';
import * as practices from './models/practices';
import * as preferences from './models/preferences';
import * as prescription from './models/prescription';
import * as session from './models/session';
import * as sessionVisit from './models/session-visit';
import * as users from './models/users';
import * as video from './models/video';
import * as visitAttendees from './models/visit-attendees';
import * as visitTypeMemberships from './models/visit-type-memberships';
import * as visitTypes from './models/visit-types';
import * as visits from './models/visits';
import * as billing from './selectors/billing';
import * as healthHistory from './selectors/health-history';
import * as insurance from './selectors/insurance';
import * as intakeForm from './selectors/intake-form';
import * as metrics from './selectors/metrics';
import * as mfa from './selectors/mfa';
import * as practiceTags from './selectors/practice-tags';
import * as providers from './selectors/providers';
import * as schedule from './selectors/schedule';
import * as sideBar from './selectors/side-bar';

const modules = joinTables(
  addresses,
  billing,
  cart,
  channels,
  chat,
  healthHistory,
  insurance,
  intakeForm,
  metrics,
  mfa,
  openWrites,
  pharmacies,
  phi,
  practices,
  practiceTags,
  preferences,
  prescription,
  providers,
  schedule,
  session,
  sessionVisit,
  sideBar,
  users,
  video,
  visitAttendees,
  visitTypeMemberships,
  visitTypes,
  visits,
);

type Exports = typeof modules;

export type Selectors = {
  readonly [Name in keyof Exports as Exports[Name] extends (...args: never) => unknown ? Name : never]: Exports[Name];
};

/** Every function that these modules export is a selector; their other exports are template nodes. */
export const selectors = Object.fromEntries(
  Object.entries(modules).filter(([, value]) => typeof value === 'function'),
) as Selectors;
