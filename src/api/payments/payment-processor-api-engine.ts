/*
 * Holds the engine that talks to the card processor and its single route. The route's arguments
 * serve two ends: the card becomes the form body, while the mode only selects which configured key
 * signs the call.
 */
import { get } from '#/core/utils/records';
import { type AnyCall, APIEngine } from '../engine';
import type { RequestHeaders } from '../headers';
import { routeFactory } from '../route';
import { toSecureLocation } from '../route-url';

/** Exchanges a card for a token, so that card numbers never reach the practice's server. */
export class PaymentProcessorAPIEngine extends APIEngine {
  protected readonly invalidResponseText = 'Stripe API Error: Server returned an invalid response';

  protected getBaseURL(): string {
    const host = this.getConfigValue('services.stripe.host', '');
    return toSecureLocation(host, 'HTTPS protocol required for production builds (Stripe API): ');
  }

  /**
   * Chosen anew for each call, since the mode is an argument. Any mode other than exactly `live`
   * uses `altApiKey`. Default headers may replace the three above them, but `Authorization` comes
   * last so that no default replaces the key.
   */
  protected override getCallHeaders({ args }: AnyCall): RequestHeaders {
    const keyName = get(args, 'processor_mode') === 'live' ? 'apiKey' : 'altApiKey';
    return {
      'Cache-Control': 'no-cache',
      Accept: 'application/json',
      'Content-Type': 'application/x-www-form-urlencoded',
      ...this.getDefaultHeaders(),
      Authorization: `Bearer ${this.getConfigValue(`services.stripe.${keyName}`, '')}`,
    };
  }

  /**
   * The processor nests its text as `{ error: { message } }`; this is what a declined card shows
   * the user.
   */
  protected override pickErrors(body: unknown): unknown {
    return get(body, 'error.message');
  }
}

export interface CardDetails {
  name: string;
  number: string;
  expiryMonth: string | number;
  expiryYear: string | number;
  cvc: string;
}

export interface CardToken {
  id: string;
  livemode?: boolean;
  card?: { id?: string; brand?: string; last4?: string; name?: string; exp_month?: number; exp_year?: number };
}

const route = routeFactory<PaymentProcessorAPIEngine>();

export const paymentProcessorRoutes = {
  validateCardDetail: route<{ card: CardDetails; processor_mode: string }, CardToken>({
    method: 'POST',
    url: '/tokens',
    required: ['card.name', 'card.number', 'card.expiryMonth', 'card.expiryYear', 'card.cvc', 'processor_mode'],
    // The names are already in the bracketed form that the form encoding sends. `processor_mode`
    // is left out because it has done its work in the headers.
    data: ({ card }) => ({
      'card[name]': card.name,
      'card[number]': card.number,
      'card[exp_month]': card.expiryMonth,
      'card[exp_year]': card.expiryYear,
      'card[cvc]': card.cvc,
    }),
    // An answer without an id is useless as a token, so it becomes undefined and fails the call.
    mutator: (token) => (token.id ? token : undefined),
  }),
};
