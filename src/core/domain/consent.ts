import type { StoreAccess } from '#/component/component-access';
import { settings } from '#/core/config/settings';
import type { PracticeRecord } from '#/core/records/practice';
import { escapeForVerbiage } from '#/core/utils/text';
import { encodeComponent, toQueryString } from '#/core/utils/url';
import { DEFAULT_LOCALE, type Locale, langTerm } from '#/locales/terms';

/** Something a user accepts when signing in to a practice or joining one. */
export interface Consent {
  /** HTML, for a verbiage view. */
  terms: string;
  /** The same words with the practice's name unescaped: what the server records. Never show it as HTML. */
  plainTerms: string;
  /** The error for a user who has not accepted. */
  validateMessage: string;
}

type MaybePractice = PracticeRecord | null | undefined;
type Sentence = (practiceName: string) => string;

const UNNAMED_OWNER = "practice's";

function termsOfUseConsent(practice: MaybePractice, sentence: Sentence, locale = DEFAULT_LOCALE): Consent {
  const name = practice?.name || UNNAMED_OWNER;
  return consent(name, sentence, langTerm(locale, 'consent_to_practice_terms_required', { name }));
}

function consent(name: string, sentence: Sentence, validateMessage: string): Consent {
  return { terms: sentence(escapeForVerbiage(name)), plainTerms: sentence(name), validateMessage };
}

function termsDocumentURL({ handle = '' }: PracticeRecord): string {
  const path = `/documents/Ombrix/practice-terms/master/${encodeComponent(handle)}/terms.md?download`;
  return settings.documentViewerURL + toQueryString({ url: settings.documentsURL + path });
}

function agreeToTerms(name: string, practice: PracticeRecord, locale = DEFAULT_LOCALE): string {
  return langTerm(locale, 'consent_agree_to_practice_terms', { name, url: termsDocumentURL(practice) });
}

function ownTermsOf(component: StoreAccess, practice: PracticeRecord): string {
  const terms = component.getStore(({ state, selectors }) =>
    selectors.getPracticeVerbiageValue(state, 'custom_tos', '', practice),
  );
  return typeof terms === 'string' ? terms : '';
}

/** The product's own terms and privacy policy, in the component's language. */
export function getDefaultTOS(component: { getCurrentLocale(): Locale }): Consent {
  const locale = component.getCurrentLocale();
  const terms = langTerm(locale, 'default_ombrix_tos');
  return { terms, plainTerms: terms, validateMessage: langTerm(locale, 'default_ombrix_tos_validate_error_message') };
}

/** The practice's own terms of use; nothing when it has none. */
export function getPracticeTOS(component: StoreAccess, practice: MaybePractice): Consent | undefined {
  if (!practice?.custom_terms) return undefined;
  const ownTerms = ownTermsOf(component, practice);
  return termsOfUseConsent(practice, (name) => ownTerms || agreeToTerms(name, practice));
}

/** For signing in to a practice that the user doesn't belong to yet. */
export function getPracticeSignInTOS(practice: MaybePractice): Consent {
  return termsOfUseConsent(
    practice,
    (name) =>
      `In signing in to ${name}, I agree to give ${name} and its healthcare providers and staff access to my ` +
      'personal information, health history, and visit history. ' +
      `Also, I have read and agree to the ${name} terms of use.`,
  );
}

/** For adding a practice to an account. */
export function getAddPracticeTOS(component: StoreAccess, practice: MaybePractice, locale = DEFAULT_LOCALE): Consent {
  const grantHistory: Sentence = (name) => langTerm(locale, 'consent_grant_health_history', { name });
  if (practice?.custom_terms) {
    const ownTerms = ownTermsOf(component, practice);
    return termsOfUseConsent(
      practice,
      (name) => ownTerms || `${agreeToTerms(name, practice, locale)}. ${grantHistory(name)}`,
      locale,
    );
  }
  const name = practice?.name || langTerm(locale, 'this_practice');
  return consent(name, grantHistory, langTerm(locale, 'consent_to_health_history_required', { name }));
}
