import type { Area } from '../area';
import { saveCard } from '../cards/saved-cards';
import { fullName } from '../data/user';
import { formerPatients } from '../users/seed';
import { addChargeRoutes } from './charges';
import { addPriceRoute } from './prices';

export const billingArea: Area = {
  routes(server, platform) {
    addPriceRoute(server, platform);
    addChargeRoutes(server, platform);
  },

  seed(platform) {
    const exp_year = new Date().getFullYear() + 3;
    for (const patient of formerPatients(platform)) {
      // A dependent pays with the guarantor's.
      if (patient.creator_user_id !== null) continue;
      saveCard(platform, patient, { brand: 'Visa', last4: '4242', name: fullName(patient), exp_month: 8, exp_year });
    }
  },
};
