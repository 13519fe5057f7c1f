/*
 * Posts a new referral, with its fields nested under `referral`.
 */
import { route } from '../route';

export const referralRoutes = {
  createReferral: route<{ referral: object }>({
    required: ['referral'],
    method: 'POST',
    url: '/referrals',
    data: ({ referral }) => ({ referral }),
  }),
};
