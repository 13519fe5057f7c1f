/*
 * Saves and deletes the cards of a user. Saving posts the card data and unwraps the card from the
 * answer; the success hook then clears the object that the caller passed in. Deleting needs only
 * the two ids in its URL.
 */
import { purgeCCInfoFromMemory } from '#/core/domain/payment-cards';
import type { PaymentCard } from '#/core/records/user';
import { route } from '../route';
import { path } from '../route-url';
import type { IDs } from './arguments';

/** The card's fields, or the processor's token record in their place. */
type CardData = IDs<'userID'> & { processor?: unknown; [field: string]: unknown };

export const paymentCardRoutes = {
  saveUserCreditCard: route<{ data: CardData }, { card?: PaymentCard }, PaymentCard>({
    required: ['data', 'data.userID'],
    method: 'POST',
    url: ({ data }) => path`/users/${data.userID}/cards.json`,
    data: ({ data }) => data,
    mutator: (answer) => answer.card,
    success: (card, { args }) => {
      // Works on the caller's own object, not a copy: after a save, `{ userID: 1, number, cvc }`
      // holds just the `userID`, so don't read the card from it again.
      purgeCCInfoFromMemory(args.data);
      return card;
    },
  }),

  deleteUserCreditCard: route<IDs<'userID' | 'cardID'>>({
    required: ['userID', 'cardID'],
    method: 'DELETE',
    url: ({ userID, cardID }) => path`/users/${userID}/cards/${cardID}.json`,
  }),
};
