/*
 * Reads, stores and serves the postal addresses of people and practices. Every write goes through
 * readAddress, so the same fields are required everywhere. The owner's address_id points to the
 * address, and the address names its owner by addressable_id and addressable_type, so both sides
 * are set together.
 */
import type { FastifyInstance } from 'fastify';
import type { Platform } from '../area';
import type { Practice } from '../data/practice';
import type { Address, User } from '../data/user';
import { accessibleUser, signedInUser } from '../http/authentication';
import { type Input, inputOf } from '../http/input';
import { forbidden } from '../http/refusal';
import type { Resource } from '../http/resource-document';

/**
 * Builds the complete set of fields, so a change overwrites all of them: a line2 left out becomes
 * null, and a missing country becomes "US".
 */
function readAddress(input: Input) {
  return {
    line1: input.requiredText('line1'),
    line2: input.text('line2') || null,
    city: input.requiredText('city'),
    state: input.requiredText('state'),
    zip: input.requiredText('zip'),
    country_iso: input.text('country_iso') || 'US',
    latitude: input.number('latitude') ?? null,
    longitude: input.number('longitude') ?? null,
  };
}

/** Refuses an incomplete address before anything else of the request is saved. */
export function checkAddress(input: Input): void {
  // The result is dropped on purpose; only the refusal of a missing field counts.
  readAddress(input);
}

export function changeAddress(address: Address, input: Input): Address {
  // Changes the stored object in place; its ID and owner stay, as readAddress returns neither.
  return Object.assign(address, readAddress(input));
}

/** For a practice that has none yet. */
export function addPracticeAddress({ data }: Platform, practice: Practice, input: Input): void {
  // Read before the ID is assigned, so a refused address leaves the practice without a dangling
  // address_id.
  const fields = readAddress(input);
  practice.address_id = data.nextID();
  data.addresses.add({ ...fields, id: practice.address_id, addressable_id: practice.id, addressable_type: 'Practice' });
}

/** A person has one address: a second one takes the place of the first. */
export function saveUserAddress({ data }: Platform, user: User, input: Input): Address {
  const fields = readAddress(input);
  // Takes a new ID only for the first address; later ones are stored under the same ID, so links
  // to it stay valid.
  user.address_id ??= data.nextID();
  return data.addresses.add({ ...fields, id: user.address_id, addressable_id: user.id, addressable_type: 'User' });
}

export function addressResource({ data }: Platform, owner: { address_id: number | null }): Resource | undefined {
  const address = data.addresses.get(owner.address_id);
  return address && { type: 'address', attributes: address };
}

export function addAddressRoutes(server: FastifyInstance, platform: Platform): void {
  server.get('/api/v2/addresses/:addressID', (request) => {
    signedInUser(platform, request);
    const address = platform.data.addresses.require(inputOf(request).text('addressID'));
    // A practice's address needs only a session, while a person's also needs access to that
    // person.
    if (address.addressable_type === 'User') accessibleUser(platform, request, address.addressable_id);
    return { address };
  });

  server.post('/api/v2/users/:userID/addresses', (request) => {
    const input = inputOf(request);
    const user = accessibleUser(platform, request, input.text('userID'));
    return { address: saveUserAddress(platform, user, input.record('address')) };
  });

  server.put('/api/v2/users/:userID/addresses/:addressID', (request) => {
    const input = inputOf(request);
    const user = accessibleUser(platform, request, input.text('userID'));
    // The path must name the person's current address, because saveUserAddress writes to that one
    // whatever ID was sent.
    if (user.address_id !== input.number('addressID')) throw forbidden();
    return { address: saveUserAddress(platform, user, input.record('address')) };
  });
}
