import { mixinFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { maskEmailAddress, maskPhoneNumber } from '#/core/domain/contact-details';
import type { CodeDeliveryData } from '#/core/records/session';
import type { PageEntry } from '#/ui/frame/pages/page-types';

// What the two pages share by which a person proves that a record of the practice is their own.

export const CODE_CHANNELS = ['sms', 'voice', 'email'] as const;
export type CodeChannel = (typeof CODE_CHANNELS)[number];

/** Where a code of that channel goes, with no more shown than the owner needs to know it again. */
export function maskedContact({ auth }: CodeDeliveryData, channel: string): string {
  if (channel === 'email') return maskEmailAddress(auth?.email);
  return maskPhoneNumber(channel === 'sms' ? auth?.sms : auth?.voice);
}

/** The same entry for each flow that enrolls somebody. */
export function inEnrollingFlows(own: Pick<PageEntry, 'shouldMount' | 'next'>) {
  const entry = {
    area: 'registration',
    title: { term: 'account_verification' },
    pageType: 'enrollment',
    hasSideMenu: true,
    step: { caption: 'account_setup' },
    ...own,
  } satisfies PageEntry;
  return { enrollment: entry, addDependent: entry, addDependentMyAccount: entry, updateDependent: entry };
}

export const RecordMatch = mixinFactory(
  'RecordMatch',
  ({ Parent }) =>
    class RecordMatch extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          /** Whose record is being matched: the current user or a dependent. */
          currentMFAUser: selectors.getFirstUserForMFA(state) ?? selectors.getCurrentUser(state),
          mfa: state.data.session.mfa,
        };
      }
    },
);
