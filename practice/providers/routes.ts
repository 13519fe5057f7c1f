/*
 * Serves the lists of providers, their on-call state, the times at which they can be booked and
 * the blocks of their calendars. Nearly everything starts from the providers visible to the asker,
 * so one outside their practices looks the same as one that doesn't exist. Calendar routes further
 * require the asker to be staff of one of the provider's practices. Reading and checking a block
 * happens here, while the schedule functions work out which times are free.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { Area, Platform } from '../area';
import type { ScheduleBlock } from '../data/schedule-block';
import { fullName, isProvider, isStaff, type User } from '../data/user';
import { DAY, MINUTE, offsetOf } from '../data/zoned-dates';
import { isStaffOf, ownUser, signedInUser } from '../http/authentication';
import { Input, inputOf } from '../http/input';
import { matchesSearch, pageByOffset } from '../http/paging';
import { forbidden, invalid, notFound } from '../http/refusal';
import { resourceDocument } from '../http/resource-document';
import { accessiblePractices } from '../practices/membership';
import { practiceChannel } from '../push/channels';
import { presentProvider, userResource } from '../users/present-user';
import { blocksOf, freeTimes } from './schedule';
import { seedSchedules } from './seed';

const MEMBER_PATH = '/api/v2/practices/:practiceID/members/:providerID';
const MAX_DAYS = 90;
const DEFAULT_NOTICE_MINUTES = 30;

/** The providers of the practices that the one who asks may find. */
function visibleProviders(platform: Platform, request: FastifyRequest): User[] {
  const practices = accessiblePractices(platform, signedInUser(platform, request));
  return platform.data.users.filter(
    (user) => isProvider(user) && practices.some(({ id }) => user.practice_ids.includes(id)),
  );
}

function providerInPath(platform: Platform, request: FastifyRequest): User {
  const id = inputOf(request).number('providerID');
  const provider = visibleProviders(platform, request).find((candidate) => candidate.id === id);
  if (!provider) throw notFound('Provider');
  return provider;
}

/**
 * Being on call is stored as the time of its last confirmation, and null means off call. Each
 * practice of the provider is told on its own channel.
 */
function setOnCall({ data, push }: Platform, provider: User, isOnCall: boolean): void {
  provider.available_last_confirmed_at = isOnCall ? new Date().toISOString() : null;
  for (const id of provider.practice_ids) {
    push.trigger(practiceChannel(data.practices.require(id)), 'providerAvailabilityChanged', {
      physician_id: provider.id,
      is_available: isOnCall,
    });
  }
}

function addProviderRoutes(server: FastifyInstance, platform: Platform): void {
  server.put('/api/v3/providers/bulk_show', (request) => {
    // Ids may come as text or numbers. Those that the asker can't see are left out without an
    // error, and the total counts only what was found.
    const ids = inputOf(request).list('ids').map(Number);
    const providers = visibleProviders(platform, request).filter(({ id }) => ids.includes(id));
    return resourceDocument(
      providers.map((provider) => userResource(platform, provider)),
      { total: providers.length },
    );
  });

  server.put('/api/v2/practices/:practiceID/members/search', (request) => {
    const input = inputOf(request);
    const found = visibleProviders(platform, request).filter(
      (provider) =>
        provider.practice_ids.includes(Number(input.text('practiceID'))) &&
        matchesSearch(input.text('search_term'), fullName(provider)),
    );
    return { members: pageByOffset(found, input).rows.map((provider) => presentProvider(platform, provider)) };
  });

  server.post('/api/v2/current_user/:userID/toggle_availability', (request) => {
    const input = inputOf(request);
    const user = ownUser(platform, request, input.text('userID'));
    if (!isStaff(user)) throw forbidden();
    // A stated availability decides, and any word but 'available' means off call. Without one the
    // state is flipped: null becomes on call, a time becomes off call.
    const isOnCall = input.has('availability')
      ? input.text('availability') === 'available'
      : user.available_last_confirmed_at === null;
    setOnCall(platform, user, isOnCall);
    return { success: true, available_last_confirmed_at: user.available_last_confirmed_at };
  });

  server.get(`${MEMBER_PATH}/appointment_times`, (request) => {
    const provider = providerInPath(platform, request);
    const input = inputOf(request);
    const minutes = input.number('visit_duration') ?? 0;
    // A missing duration counts as 0 and is refused too. The search for free times advances by
    // this length, so with 0 it would never end.
    if (minutes < 1) throw invalid('Visit duration is invalid');

    const preferences = new Input(platform.data.practices.require(input.text('practiceID')).preferences);
    const notice = (preferences.number('scheduled_visit_buffer_for_patients') ?? DEFAULT_NOTICE_MINUTES) * MINUTE;
    // A date that is missing or can't be read gives NaN, and the search then begins now.
    const begin = Date.parse(input.text('begin_date')) || Date.now();
    const days = Math.min(input.number('number_of_days') ?? 30, MAX_DAYS);
    // The notice moves only the start. With 30 minutes' notice, a search of 30 days from now
    // starts half an hour from now but still ends 30 days from now. A begin in the past uses up
    // part of the days.
    const span = { start: Math.max(begin, Date.now() + notice), end: begin + days * DAY };
    return { times: freeTimes(platform, provider, span, minutes).map((time) => new Date(time).toISOString()) };
  });
}

function readBlock(input: Input): Omit<ScheduleBlock, 'id' | 'user_id'> {
  const date = input.text('date');
  // Brings both forms of a time to hours, minutes and seconds: '09:00' becomes '09:00:00', and
  // '09:00:00' gets a surplus ':00' that the slice cuts off again.
  const [begin_time = '', end_time = ''] = ['begin_time', 'end_time'].map((name) =>
    `${input.text(name)}:00`.slice(0, 8),
  );
  // Negating the comparison also catches unreadable dates and times, because a comparison with NaN
  // is false. Both times fall on the same date, so a block from 22:00 to 02:00 is refused.
  if (!(Date.parse(`${date}T${begin_time}Z`) < Date.parse(`${date}T${end_time}Z`)))
    throw invalid('A block needs a date, and must end after it begins.');
  return {
    date,
    begin_time,
    end_time,
    repeat: input.flag('repeat'),
    exceptions: input.list('exceptions').map(String),
    available: input.flag('available'),
    schedulable: input.flag('schedulable'),
  };
}

function addScheduleBlockRoutes(server: FastifyInstance, platform: Platform): void {
  const { data } = platform;

  /** Any of the practice's staff may keep a provider's calendar. */
  function colleague(request: FastifyRequest): User {
    const user = signedInUser(platform, request);
    const provider = providerInPath(platform, request);
    // One practice in common is enough.
    if (!provider.practice_ids.some((id) => isStaffOf(user, id))) throw forbidden();
    return provider;
  }

  function blockInPath(request: FastifyRequest): ScheduleBlock {
    const provider = colleague(request);
    const block = data.scheduleBlocks.require(inputOf(request).text('blockID'));
    // The block must belong to the provider in the path, since the check of the asker was made for
    // that provider.
    if (block.user_id !== provider.id) throw forbidden();
    return block;
  }

  server.get('/api/v3/practices/:practiceID/providers/:providerID/schedule_blocks', (request) => {
    const provider = colleague(request);
    const offset = offsetOf(provider.timezone);
    // The offset is added to copies for the answer and is not stored with the blocks.
    return {
      schedule_blocks: blocksOf(platform, provider).map((block) => ({ ...block, offset })),
      unschedulable_blocks: [],
    };
  });

  server.post(`${MEMBER_PATH}/schedule_blocks`, (request) => {
    const provider = colleague(request);
    const fields = readBlock(inputOf(request).record('schedule_block'));
    // The id and the owner are set here; readBlock picks out only a block's own fields, so a
    // request can't supply them.
    return { schedule_block: data.scheduleBlocks.add({ ...fields, id: data.nextID(), user_id: provider.id }) };
  });

  server.put(`${MEMBER_PATH}/schedule_blocks/:blockID`, (request) => {
    const block = blockInPath(request);
    const changes = inputOf(request).record('schedule_block').fields;
    // The changes are laid over the stored block and the result is checked as a whole, so sending
    // only a new end_time keeps the date and begin_time. A refusal is thrown before the assignment
    // and leaves the block as it was. Its id and owner stay, because readBlock doesn't return
    // them.
    return { schedule_block: Object.assign(block, readBlock(new Input({ ...block, ...changes }))) };
  });

  server.delete(`${MEMBER_PATH}/schedule_blocks/:blockID`, (request) => {
    const block = blockInPath(request);
    const input = inputOf(request);
    // A single occurrence is removed by listing its date as an exception, and the block goes on
    // repeating. The date is later compared as text, so it must have the same form as a block's
    // date, such as 2024-03-05.
    if (input.flag('only_this_occurrence')) block.exceptions.push(input.requiredText('date_to_remove'));
    else data.scheduleBlocks.remove(block);
    return { success: true };
  });
}

export const providersArea: Area = {
  routes(server, platform) {
    addProviderRoutes(server, platform);
    addScheduleBlockRoutes(server, platform);
  },
  seed: seedSchedules,
};
