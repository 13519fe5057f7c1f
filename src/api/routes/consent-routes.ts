/*
 * Records a user's agreement to a practice's terms or their consent for a practice. Both routes
 * send the full text together with the practice's id and answer with the agreement's name.
 */
import { route } from '../route';
import { path } from '../route-url';
import type { IDs, Texts } from './arguments';

interface Agreement {
  /** What a user's `terms_agreements` lists it as. */
  name: string;
}

export const consentRoutes = {
  createTermsAgreement: route<IDs<'practiceID' | 'userID'> & Texts<'terms'>, Agreement>({
    required: ['practiceID', 'userID', 'terms'],
    method: 'POST',
    url: ({ userID }) => path`/current_user/${userID}/create_practice_terms`,
    data: ({ practiceID, terms }) => ({ practice_id: practiceID, terms_content: terms }),
  }),

  addPracticeConsent: route<IDs<'practiceID' | 'masterUserID' | 'userID'> & Texts<'consent'>, Agreement>({
    required: ['practiceID', 'masterUserID', 'userID', 'consent'],
    method: 'POST',
    url: ({ masterUserID }) => path`/current_user/${masterUserID}/add_practice`,
    // Two user ids are in play: `masterUserID` goes into the URL and `userID` into the consent, so
    // they must not be swapped.
    data: ({ consent, practiceID, userID }) => ({
      consent: { content: consent, practice_id: practiceID, user_id: userID },
    }),
  }),
};
