/*
 * Fetches the fun facts, keeping them for ten minutes under one fixed key because the request has
 * no arguments to tell answers apart.
 */
import { MILLISECONDS_PER_MINUTE } from '#/core/dates/durations';
import { type NoArguments, route } from '../route';

export interface FunFact {
  locale: string;
  fact: string;
}

export const funFactRoutes = {
  getFunFacts: route<NoArguments, { fun_facts?: FunFact[] }, FunFact[]>({
    url: '/fun_facts',
    cache: { name: 'getFunFacts', key: () => 'all', maxAge: 10 * MILLISECONDS_PER_MINUTE },
    mutator: (answer) => answer.fun_facts,
  }),
};
