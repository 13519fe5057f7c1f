import type { FastifyInstance } from 'fastify';
import type { Platform } from '../area';
import type { User } from '../data/user';
import { currentPractice, ownUser } from '../http/authentication';
import { Input, inputOf } from '../http/input';
import { invalid, notFound } from '../http/refusal';
import { type CardSummary, readCard, redeemToken } from './processor';

export interface SavedCard {
  id: number;
  /** The brand as the app names it, such as "american-express". */
  kind: string;
  last4: string;
  name: string;
  exp_month: number;
  exp_year: number;
}

function isSavedCard(value: unknown): value is SavedCard {
  return new Input(value).has('last4');
}

function ownCard(user: User | undefined): SavedCard | null {
  const card = user?.extras.card;
  return isSavedCard(card) ? card : null;
}

/** A dependent pays with the guarantor's card unless told otherwise. */
function preferredCard({ data }: Platform, user: User): SavedCard | null {
  const paysAlone = new Input(user.preferences).text('card_override') === 'none';
  return paysAlone ? null : ownCard(data.users.get(user.creator_user_id));
}

/** The card that is charged for the patient's visits. */
export function payingCard(platform: Platform, patient: User): SavedCard | null {
  return preferredCard(platform, patient) ?? ownCard(patient);
}

export function presentCards(platform: Platform, user: User) {
  return { card: ownCard(user), preferred_card: preferredCard(platform, user) };
}

export function saveCard({ data }: Platform, user: User, card: Omit<CardSummary, 'id' | 'object'>): SavedCard {
  const { brand, last4, name, exp_month, exp_year } = card;
  const kind = brand.toLowerCase().replaceAll(' ', '-');
  const saved = { id: data.nextID(), kind, last4, name, exp_month, exp_year };
  user.extras = { ...user.extras, card: saved };
  return saved;
}

/** A practice that works with the card processor takes its tokens; any other takes the card itself. */
function readSentCard(platform: Platform, processor: unknown, input: Input): CardSummary {
  if (processor !== 'stripe') {
    return readCard(
      new Input({ ...input.fields, exp_month: input.text('expiryMonth'), exp_year: input.text('expiryYear') }),
    );
  }
  if (input.has('number')) throw invalid('Card numbers are for the card processor alone.');
  const card = redeemToken(platform, input.text('id'));
  if (!card) throw invalid('The card processor knows no such token.');
  return card;
}

export function addSavedCardRoutes(server: FastifyInstance, platform: Platform): void {
  server.post('/api/v2/users/:userID/cards.json', (request) => {
    const input = inputOf(request);
    const user = ownUser(platform, request, input.text('userID'));
    const { payment_account_processor } = currentPractice(platform, request, user).details;
    return { card: saveCard(platform, user, readSentCard(platform, payment_account_processor, input)) };
  });

  server.delete('/api/v2/users/:userID/cards/:card', (request) => {
    const input = inputOf(request);
    const user = ownUser(platform, request, input.text('userID'));
    if (`${ownCard(user)?.id}.json` !== input.text('card')) throw notFound('Card');
    user.extras = { ...user.extras, card: null };
    return { success: true };
  });
}
