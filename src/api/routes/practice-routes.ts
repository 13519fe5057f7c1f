/*
 * Loads, searches and updates practices, and reads a subscription plan. The single and bulk loads
 * pass their answers through translators, while the search returns its answer as it came. An
 * update can take two requests, first the practice and then its address, and gives both back as
 * one result.
 */
import type { AddressRecord } from '#/core/records/address';
import type { ID } from '#/core/records/id';
import type { PracticeRecord, SubscriptionPlan } from '#/core/records/practice';
import { route } from '../route';
import { path } from '../route-url';
import { type PracticesAnswer, type PracticesPayload, translateGetPracticesResponse } from '../translators/practices';
import type { ResourceDocument } from '../translators/resource-document';
import { mutatePracticeResponse, type PracticesResult } from '../translators/resource-mutators';
import { type AddressAnswer, updateAddress } from './address-routes';
import type { IDs, Maybe, Texts } from './arguments';

export const practiceRoutes = {
  getPractice: route<Partial<Texts<'practiceHandle'>>, PracticesAnswer, PracticesPayload>({
    // Without a handle the search path is used bare. The `path` tag escapes the handle, so
    // `../../users` stays one segment, `..%2F..%2Fusers`.
    url: ({ practiceHandle }) => (practiceHandle ? path`/practices/search/${practiceHandle}` : path`/practices/search`),
    data: () => ({ members_lite: true }),
    mutator: translateGetPracticesResponse,
  }),

  getPracticesBulk: route<{ practiceIDs: readonly ID[] }, ResourceDocument, PracticesResult>({
    required: ['practiceIDs'],
    method: 'PUT',
    version: 3,
    url: '/practices/bulk_show',
    data: ({ practiceIDs }) => ({ ids: practiceIDs }),
    mutator: mutatePracticeResponse,
  }),

  searchPractices: route<Texts<'term'>, { practices?: PracticeRecord[] }>({
    required: ['term'],
    url: '/practices/broad_search_among_accessible_practices',
    data: ({ term }) => ({ term }),
  }),

  updatePractice: route<
    IDs<'practiceID'> & { practice: object; address?: Maybe<AddressRecord> },
    { practice?: PracticeRecord },
    { practice: PracticeRecord; address?: AddressAnswer }
  >({
    required: ['practiceID', 'practice'],
    method: 'PUT',
    url: ({ practiceID }) => path`/practices/${practiceID}`,
    data: ({ practice }) => ({ practice }),
    // Runs after the practice has been saved. An answer without a practice is raised as an error
    // before the address is touched, so the address is never updated on the strength of an invalid
    // answer.
    mutator: async (answer, call) => {
      const { practice } = answer;
      if (!practice)
        return call.throwError(answer, 'Error while updating practice: Server returned an invalid response');
      const { address } = call.args;
      // Only an address that has an id already can be updated here; one without an id is left out
      // of both the request and the result. Because the call is awaited, a failing address update
      // fails the whole route, although the practice is saved by then.
      return address?.id ? { practice, address: await call.call(updateAddress, { address }) } : { practice };
    },
  }),

  getSubscriptionPlan: route<
    IDs<'practiceID' | 'planID'>,
    { subscription_plan?: { subscription_plan?: SubscriptionPlan } },
    Partial<SubscriptionPlan>
  >({
    required: ['practiceID', 'planID'],
    url: ({ practiceID, planID }) => path`/practices/${practiceID}/subscription_plans/${planID}`,
    // The plan sits two levels deep under the same name; if either level is absent, the caller
    // gets `{}`.
    mutator: (answer) => answer.subscription_plan?.subscription_plan ?? {},
  }),
};
