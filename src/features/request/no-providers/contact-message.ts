import type { PracticeRecord } from '#/core/records/practice';
import { escapeForVerbiage } from '#/core/utils/text';
import { type Locale, langTerm } from '#/locales/terms';

const asLink = (address: string, text: string) =>
  `<span><a href="${escapeForVerbiage(address)}" target="_system">${escapeForVerbiage(text)}</a></span>`;

/** HTML that tells how to reach the practice; nothing for a practice without an office number. */
export function buildContactMessage(
  locale: Locale,
  practice: Pick<PracticeRecord, 'name' | 'office'> | undefined,
  externalURL: string | undefined,
): string | undefined {
  if (!practice?.office) return undefined;
  const contact = {
    practiceName: escapeForVerbiage(practice.name),
    practicePhoneLink: asLink(`tel:${practice.office}`, practice.office),
  };
  const address = externalURL?.trim() ?? '';
  if (!/^(https?|tel):/i.test(address))
    return langTerm(locale, 'please_contact_practice_name_without_external_link', contact);
  const externalUrlLink = asLink(address, address);
  return langTerm(locale, 'please_contact_practice_name_with_external_link', { ...contact, externalUrlLink });
}
