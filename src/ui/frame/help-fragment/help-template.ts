import { settings } from '#/core/config/settings';
import { formatPhoneNumber, toDialAddress } from '#/core/domain/contact-details';
import { escapeHTML } from '#/core/utils/text';
import { type Locale, langTerm } from '#/locales/terms';

const GAP = 'padding-bottom:{ADD:DEFAULT_PADDING:-5}';

function contactLink(href: string, icon: string, caption: string, style = ''): string {
  return `<div class="flex center" style="flex-basis:50%;${style}">
    <a href="${escapeHTML(href)}" target="_system" class="column center main-color">
      <span class="icon icon-${icon} main-color" style="font-size:24;padding-bottom:6" aria-hidden="true"></span>
      <span class="main-color" style="font-size:16">${escapeHTML(caption)}</span>
    </a>
  </div>`;
}

/** The help text of a practice that has none of its own, in the verbiage view's template language. */
export function buildHelpTemplate(locale: Locale): string {
  const phone = formatPhoneNumber(settings.supportPhone);
  const rule = 'border-left-width:1;border-left-style:solid;border-left-color:{GREY03_COLOR}';
  return `<div id="content-root">
  <div class="modal-title" role="heading" aria-level="1">${escapeHTML(langTerm(locale, 'help', '{^term}'))}</div>
  <div class="modal-desc" style="${GAP}">${escapeHTML(langTerm(locale, 'help_verbiage_description', '{^term}'))}</div>
  <div class="row" style="display:flex;flex-direction:row;width:100%;${GAP}">
    ${contactLink('!!TICKET_URL!!', 'paper-plane', langTerm(locale, 'submit_ticket'))}
    ${contactLink(toDialAddress(phone), 'phone-ringing', phone, rule)}
  </div>
  <div class="modal-desc" style="padding-bottom:12">${escapeHTML(langTerm(locale, 'like_to_know_more'))}</div>
  <div class="center" style="padding-bottom:{IF:MASTER_CONTEXT:==:MODAL:0:DEFAULT_PADDING}">
    <a href="!!KNOWLEDGEBASE_URL!!" target="_system" class="button" style="padding-left:24;padding-right:24">
      <span class="button-text">${escapeHTML(langTerm(locale, 'view_knowledgebase'))}</span>
    </a>
  </div>
</div>`;
}
