/*
 * Registers the routes by which practices are found, joined and changed, and hands the seeding of
 * the practices to the platform. Most handlers first establish who asks, then whether that person
 * has access to the practice or manages it, and only then read or change the data. Changes are
 * made directly on the stored users, practices and addresses, so the next request sees them.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { DEMO_HANDLE } from '../accounts';
import type { Area, Platform } from '../area';
import type { Practice } from '../data/practice';
import { fullName, isProvider, isStaff } from '../data/user';
import { isStaffOf, namedPractice, ownUser, signedInUser } from '../http/authentication';
import { Input, inputOf } from '../http/input';
import { matchesSearch } from '../http/paging';
import { forbidden, notFound } from '../http/refusal';
import { resourceDocument } from '../http/resource-document';
import { addPracticeAddress, changeAddress } from '../users/addresses';
import { presentOwnUser } from '../users/present-user';
import { addLogoRoute } from './logo';
import { accessiblePractices, joinPractice, recordAgreement } from './membership';
import { practiceResource, presentPractice } from './present-practice';
import { seedPractices } from './seed';
import { presentTraitables } from './traitables';

/**
 * Other details in a change request are ignored. A new field becomes editable by being listed
 * here.
 */
const EDITABLE_DETAILS = ['kind', 'phone', 'office', 'fax', 'contact_phone', 'url', 'facebook', 'twitter', 'youtube'];

/** The practice of that id, which the one who asks must own or administer. */
function managedPractice(platform: Platform, request: FastifyRequest, id: unknown): Practice {
  const user = signedInUser(platform, request);
  const practice = platform.data.practices.require(id);
  // An owner manages the practice whatever their role is, while an admin must also belong to its
  // staff. An admin of another practice is refused.
  const manages = practice.owner_id === user.id || (user.role === 'admin' && isStaffOf(user, practice.id));
  if (!manages) throw forbidden();
  return practice;
}

/** A practice is found by its name, place, specialties, providers and insurers. */
function searchableTexts({ data }: Platform, practice: Practice): string[] {
  const address = data.addresses.get(practice.address_id);
  // Preferences and details hold loosely typed values, so both the lists and their entries are
  // read through Input.
  const textsOf = (list: unknown[], field: string) => list.map((entry) => new Input(entry).text(field));
  return [
    practice.name,
    address?.city ?? '',
    address?.zip ?? '',
    ...textsOf(new Input(practice.preferences).list('tags'), 'label'),
    ...data.membersOf(practice).filter(isProvider).map(fullName),
    ...textsOf(new Input(practice.details).list('coverage_plan_options'), 'payer_name'),
  ];
}

function addLookupRoutes(server: FastifyInstance, platform: Platform): void {
  const { data } = platform;

  // Open to all: the sign-in page shows the practice's name, colours and texts.
  server.get('/api/v2/practices/search/:handle?', (request) => {
    // The handle in the request goes first, then the practice that the request names otherwise,
    // then the demo practice. The || makes an empty handle count as none.
    const handle = inputOf(request).text('handle') || namedPractice(platform, request)?.handle || DEMO_HANDLE;
    const practice = data.practiceByHandle(handle);
    if (!practice) throw notFound('Practice');
    return { practice: presentPractice(platform, practice) };
  });

  server.put('/api/v3/practices/bulk_show', (request) => {
    // The ids may arrive as text, and includes compares strictly, so they become numbers first.
    // Ids of practices that the user can't access are left out of the answer without an error, and
    // the total counts only what is returned.
    const ids = inputOf(request).list('ids').map(Number);
    const practices = accessiblePractices(platform, signedInUser(platform, request)).filter(({ id }) =>
      ids.includes(id),
    );
    return resourceDocument(
      practices.map((practice) => practiceResource(platform, practice)),
      { total: practices.length },
    );
  });

  server.get('/api/v2/practices/broad_search_among_accessible_practices', (request) => {
    const term = inputOf(request).text('term');
    const practices = accessiblePractices(platform, signedInUser(platform, request)).filter((practice) =>
      matchesSearch(term, ...searchableTexts(platform, practice)),
    );
    return { practices: practices.map((practice) => presentPractice(platform, practice)) };
  });
}

function addMembershipRoutes(server: FastifyInstance, platform: Platform): void {
  function accessiblePractice(request: FastifyRequest, id: unknown): Practice {
    const user = signedInUser(platform, request);
    const practice = platform.data.practices.require(id);
    // This compares objects, not ids, so it relies on both coming from the same stored collection.
    if (!accessiblePractices(platform, user).includes(practice)) throw forbidden();
    return practice;
  }

  server.post('/api/v2/current_user/:userID/add_practice', (request) => {
    const input = inputOf(request);
    const consent = input.record('consent');
    // The path and the consent each name a user, and both have to pass as the one who asks.
    const account = ownUser(platform, request, input.text('userID'));
    const user = ownUser(platform, request, consent.text('user_id'));
    // Staff who could join by themselves could read that practice's patients.
    if (isStaff(account)) throw forbidden();
    // The consent text is checked before anything changes. The practice is checked in time too,
    // since arguments are evaluated before joinPractice runs, so a refusal records no agreement.
    consent.requiredText('content');
    return { name: joinPractice(user, accessiblePractice(request, consent.text('practice_id'))) };
  });

  server.post('/api/v2/current_user/:userID/create_practice_terms', (request) => {
    const input = inputOf(request);
    const user = ownUser(platform, request, input.text('userID'));
    input.requiredText('terms_content');
    // Records the agreement only, such as "practice_tos-7" for practice 7. Unlike add_practice, it
    // doesn't make the user a patient there.
    return { name: recordAgreement(user, 'practice_tos', accessiblePractice(request, input.text('practice_id')).id) };
  });

  server.get('/api/v2/practices/:practiceID/subscription_plans/:planID', (request) => {
    const input = inputOf(request);
    const plans = new Input(accessiblePractice(request, input.text('practiceID')).details).list('subscription_plans');
    // Both ids are read as text, because the one in the path is text.
    const plan = plans.find((candidate) => new Input(candidate).text('id') === input.text('planID'));
    if (!plan) throw notFound('Subscription plan');
    return { subscription_plan: { subscription_plan: plan } };
  });

  server.put('/api/v2/current_user/:userID/set_target_practice', (request) => {
    const input = inputOf(request);
    const user = ownUser(platform, request, input.text('userID'));
    user.target_practice_id = accessiblePractice(request, input.record('current_user').text('target_practice_id')).id;
    // The app reads what stands under `current_user` as a whole user answer.
    return { current_user: { current_user: presentOwnUser(platform, user) } };
  });
}

function addSettingRoutes(server: FastifyInstance, platform: Platform): void {
  server.put('/api/v2/practices/:practiceID', (request) => {
    const input = inputOf(request);
    const practice = managedPractice(platform, request, input.text('practiceID'));
    const changes = input.record('practice');
    // Only a practice without an address gets one here. An existing address is changed by the
    // route for addresses, and an address sent along here is then ignored.
    if (!practice.address_id && changes.has('address'))
      addPracticeAddress(platform, practice, changes.record('address'));
    if (changes.has('name')) practice.name = changes.requiredText('name');
    // A field that isn't sent stays as it is, and one sent empty is cleared: an empty phone stores
    // null and leaves the fax alone.
    for (const name of EDITABLE_DETAILS) if (changes.has(name)) practice.details[name] = changes.text(name) || null;
    return { practice: presentPractice(platform, practice) };
  });

  server.put('/api/v2/addresses/:addressID', (request) => {
    signedInUser(platform, request);
    const input = inputOf(request);
    const address = platform.data.addresses.require(input.text('addressID'));
    // The address itself says whose it is. That of a practice needs someone who manages the
    // practice, any other only its own user.
    if (address.addressable_type === 'Practice') managedPractice(platform, request, address.addressable_id);
    else ownUser(platform, request, address.addressable_id);
    return { address: changeAddress(address, input.record('address')) };
  });

  server.put('/api/v2/preferences/:key', (request) => {
    signedInUser(platform, request);
    const input = inputOf(request);
    // The key has the form of the ids that presentTraitables gives out: "Practice:7:tags" splits
    // into the type, the owner's id and the preference's name.
    const [type = '', id, name] = input.text('key').split(':');
    if (!name || !/^(practice|user)$/i.test(type)) throw notFound('Preference');

    // The pattern above accepts any letter case, but the records carry exactly "User" or
    // "Practice".
    const ownerType = type.toLowerCase() === 'user' ? 'User' : 'Practice';
    const owner = ownerType === 'User' ? ownUser(platform, request, id) : managedPractice(platform, request, id);
    // A request without a value stores null, which keeps the name among the preferences.
    const change = { [name]: input.record('preference').fields.value ?? null };
    // The change is merged over the old preferences, so the others survive. It holds a single
    // name, which is why the first record below is the whole answer.
    owner.preferences = { ...owner.preferences, ...change };
    return { preference: presentTraitables(ownerType, owner.id, change)[0] };
  });
}

export const practicesArea: Area = {
  routes(server, platform) {
    addLogoRoute(server);
    addLookupRoutes(server, platform);
    addMembershipRoutes(server, platform);
    addSettingRoutes(server, platform);
  },
  seed: seedPractices,
};
