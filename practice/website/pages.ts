/*
 * Holds the fixed texts of the website and builds the terms page of a practice. Each page is plain
 * data, a title and paragraphs without markup, which toHTML escapes and wraps when a route shows
 * it. Pages that stand in for a real document share one helper, so that they all say they bind
 * nobody. The constants are shared by all requests, so a change to one at run time would show in
 * later replies.
 */
import type { Practice } from '../data/practice';
import type { Page } from './html-page';

const NOT_REAL =
  'Its people and practices are invented, and nobody gives medical care here. In an emergency, call 911.';

/**
 * The argument must read as a noun phrase before "would be", without a capital or a full stop,
 * since it lands in the middle of the sentence.
 */
const placeholder = (what: string) =>
  `This page stands where ${what} would be. It belongs to a demonstration and binds nobody.`;

export const ABOUT: Page = {
  title: 'About this app',
  paragraphs: [
    'With this app patients see the providers of their practice by video, at once or by appointment.',
    `This copy talks to a practice platform that runs on this computer. ${NOT_REAL}`,
  ],
};

export const TERMS: Page = {
  title: 'Terms & Conditions',
  paragraphs: [placeholder("the terms of the app's operator"), NOT_REAL],
};

export const PRIVACY: Page = {
  title: 'Privacy Policy',
  paragraphs: [
    placeholder("the privacy policy of the app's operator"),
    'The practice platform keeps what you enter in the memory of this computer, and forgets it when it stops.',
    'Whoever uses this computer can read it until then, so please enter no real health information.',
  ],
};

export const CONSENT: Page = {
  title: 'Informed Consent',
  paragraphs: [placeholder("a practice's agreement on treatment and payment")],
};

export const PATIENT_MATERIALS: Page = {
  title: 'Patient Materials',
  paragraphs: [placeholder('material that tells patients about the service')],
};

export const REFERRAL: Page = {
  title: 'Refer-a-Friend',
  paragraphs: [placeholder('the offer to providers who win a colleague')],
};

export const KNOWLEDGE_BASE: Page = {
  title: 'Help',
  paragraphs: [
    'Signing in: the accounts of the demonstration and their password are printed in the terminal at each start.',
    'Reset links and codes: no e-mail or text message is sent. They are printed in the terminal too.',
    'Holding a visit: ask for one as a patient, and take it as the provider in a private window of the browser.',
  ],
};

export const TICKET: Page = {
  title: 'Submit a ticket',
  paragraphs: ['This demonstration has no support desk, so no ticket can be sent from here.'],
};

export const CAMERA_HELP: Page = {
  title: 'Allowing camera and microphone',
  paragraphs: [
    'On a phone: open Settings, choose this app, and allow Camera and Microphone.',
    "In a browser: press the icon beside the page's address, and allow Camera and Microphone.",
    'Then go back to your visit.',
  ],
};

export const NO_SUCH_DOCUMENT: Page = {
  title: 'Document not found',
  paragraphs: ['Only the terms of the practices on this platform can be shown here.'],
};

/**
 * The name goes in raw because toHTML escapes it later; escaping it here too would show the codes
 * to the reader. A practice called A & B gets the title "A & B: Terms of Use", and its & becomes
 * &#38; only in the HTML.
 */
export function practiceTerms({ name }: Practice): Page {
  return { title: `${name}: Terms of Use`, paragraphs: [placeholder(`the terms of ${name}`)] };
}
