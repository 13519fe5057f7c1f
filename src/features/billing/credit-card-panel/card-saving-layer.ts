import { getStatus } from '#/api/api-error';
import type { CardDetails } from '#/api/payments/payment-processor-api-engine';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { purgeCCInfoFromMemory } from '#/core/domain/payment-cards';
import type { ID } from '#/core/records/id';
import type { TraitableRecord } from '#/core/records/traitable';
import type { PaymentCard, UserRecord } from '#/core/records/user';
import { FamilyCards } from '#/ui/people/family-cards';
import { isCardOf } from './card-detail';

type CardPreference = 'guardian' | 'none';

const cardOf = (userID: ID, family: readonly UserRecord[]) => family.find(({ id }) => id === userID)?.card;

/** The lower layer of `CreditCardPanel`: changes whose card pays. */
export const CardSavingLayer = componentFactory(
  'CardSavingLayer',
  ({ Parent }) =>
    class CardSavingLayer extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          guarantor: selectors.getMasterUser(state),
          practicePaymentProcessor: selectors.getCurrentPractice(state)?.payment_account_processor ?? undefined,
        };
      }

      /** With the card processor, the server gets a token in the card's place. */
      async saveCreditCardAction(owner: UserRecord, detail: CardDetails): Promise<void> {
        const { guarantor, practicePaymentProcessor: processor } = this.getState();
        const processor_mode = (guarantor ?? owner).processor_mode ?? '';
        const sent =
          processor === 'stripe'
            ? await this.paymentProcessorAPI('validateCardDetail', { card: detail, processor_mode })
            : detail;
        const data = { ...sent, processor, userID: owner.id };
        try {
          const card = await this.changeCards<PaymentCard>({
            kind: 'card',
            userID: owner.id,
            send: async (saved) => saved ?? this.ombrixAPI('saveUserCreditCard', { data }),
            pick: (family) => {
              const card = cardOf(owner.id, family);
              return card && card.id !== owner.card?.id && isCardOf(card, detail) ? card : undefined;
            },
          });
          await this.storeCard(owner.id, card);
        } finally {
          purgeCCInfoFromMemory(data);
        }
      }

      async saveCreditCardPreferenceAction(userID: ID, value: CardPreference): Promise<void> {
        const { getState, selectors, multiDispatchUpdate } = this.getStore();
        const change = { name: 'card_override', ownerType: 'User', ownerID: userID, value };
        const preference = await this.changeCards<TraitableRecord>({
          kind: 'card',
          userID,
          send: async (saved) => saved ?? this.ombrixAPI('updatePreference', change),
          pick: () => {
            const saved = selectors.getUserPreference(getState(), change.name, undefined, userID);
            return saved?.value === value ? saved : undefined;
          },
        });
        const preferred_card = (value === 'guardian' && selectors.getMasterUser(getState())?.card) || null;
        await multiDispatchUpdate({ data: { preferences: [preference], users: [{ id: userID, preferred_card }] } });
      }

      async deleteCreditCardAction(userID: ID, cardID: ID): Promise<void> {
        await this.changeCards<unknown>({
          kind: 'card',
          userID,
          send: async (isGone) => isGone ?? this.ombrixAPI('deleteUserCreditCard', { userID, cardID }),
          pick: (family) => cardOf(userID, family)?.id !== cardID || undefined,
        }).catch((error) => {
          // Another device may have deleted it.
          if (getStatus(error) !== 404) throw error;
        });
        await this.storeCard(userID, null);
      }

      private async storeCard(id: ID, card: PaymentCard | null): Promise<void> {
        await this.getStore(({ dispatch, actions }) => dispatch(actions.updateUsers([{ id, card }])));
      }
    },
  { mixins: [FamilyCards] },
);
