import { areaState, type Platform } from '../area';

/** All that is kept of a card: never its number or its code. */
export interface CardSummary {
  id: string;
  object: 'card';
  brand: string;
  last4: string;
  name: string;
  exp_month: number;
  exp_year: number;
}

export interface CardToken {
  id: string;
  object: 'token';
  livemode: boolean;
  card: CardSummary;
}

export const cardTokensOf = areaState(() => new Map<string, CardToken>());

/** For the route that saves a card. A token works once. */
export function redeemCardToken(platform: Platform, tokenID: string): CardToken | undefined {
  const token = cardTokensOf(platform).get(tokenID);
  cardTokensOf(platform).delete(tokenID);
  return token;
}
