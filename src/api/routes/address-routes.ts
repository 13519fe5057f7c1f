/*
 * Describes the requests that read and change addresses, either directly by the address's own id
 * or beneath a user. The user route creates or updates depending on whether it was given an
 * `addressID`; its method and its URL test the same argument and have to stay in step.
 */
import type { AddressRecord } from '#/core/records/address';
import { route } from '../route';
import { path } from '../route-url';
import type { IDs, Maybe } from './arguments';

export interface AddressAnswer {
  address?: AddressRecord;
}

export const updateAddress = route<{ address: AddressRecord }, AddressAnswer>({
  required: ['address', 'address.id'],
  method: 'PUT',
  url: ({ address }) => path`/addresses/${address.id}`,
  data: ({ address }) => ({ address }),
});

export const updateUserAddress = route<
  IDs<'userID'> & Partial<IDs<'addressID'>> & { address: Maybe<object> },
  AddressAnswer & { mfa_data?: unknown }
>({
  required: ['userID', 'address'],
  method: ({ addressID }) => (addressID ? 'PUT' : 'POST'),
  // User 7 without an `addressID` gives a POST to /users/7/addresses; with `addressID` 3 it is a
  // PUT to /users/7/addresses/3.
  url: ({ userID, addressID }) =>
    addressID ? path`/users/${userID}/addresses/${addressID}` : path`/users/${userID}/addresses`,
  data: ({ address }) => ({ address }),
});

export const addressRoutes = {
  getAddress: route<IDs<'addressID'>, AddressAnswer>({
    required: ['addressID'],
    url: ({ addressID }) => path`/addresses/${addressID}`,
  }),
  updateAddress,
  updateUserAddress,
};
