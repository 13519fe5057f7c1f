/*
 * Turns a stored practice into the two shapes that the routes answer with: a plain object with its
 * address inside, and a resource with the address as a related one. Both start from the same
 * common fields, in which preferences and verbiages become lists of records and only providers
 * count as members.
 */
import type { Platform } from '../area';
import type { Practice } from '../data/practice';
import { isProvider } from '../data/user';
import type { Resource } from '../http/resource-document';
import { addressResource } from '../users/addresses';
import { presentTraitables } from './traitables';

function commonFields({ data }: Platform, practice: Practice) {
  // The details are spread first, so the practice's own fields, such as its id and name, win over
  // details of the same name.
  const { details, preferences, verbiages, ...fields } = practice;
  return {
    ...details,
    ...fields,
    member_ids: data
      .membersOf(practice)
      .filter(isProvider)
      .map((provider) => provider.id),
    preferences: presentTraitables('Practice', practice.id, preferences),
    verbiages: presentTraitables('Practice', practice.id, verbiages),
  };
}

export function presentPractice(platform: Platform, practice: Practice) {
  return { ...commonFields(platform, practice), address: platform.data.addresses.get(practice.address_id) };
}

export function practiceResource(platform: Platform, practice: Practice): Resource {
  // These answers name the questionnaire differently.
  const { misc_questions: misc_question } = practice.details;
  // Setting misc_questions to undefined hides the copy that came with the details, as JSON leaves
  // out undefined values.
  const attributes = { ...commonFields(platform, practice), misc_questions: undefined, misc_question };
  return { type: 'practice', attributes, related: { address: addressResource(platform, practice) } };
}
