import { View } from 'react-native';
import { settings } from '#/core/config/settings';
import { Stack } from '#/devtools/demo-layout';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import { VerbiageView } from '#/ui/toolkit/text/verbiage-view/verbiage-view';

const CONSENT_QUERY =
  'patient_id=!!CURRENT_PATIENT_ID_ENCODED!!&patient_name=!!CURRENT_PATIENT_FULL_NAME_ENCODED!!' +
  '&visit_type_name=!!CURRENT_VISIT_TYPE_NAME_ENCODED!!';

const CONSENT = `<p><b>By ticking this box</b> I state that the information I have given is true. I authorize Sample
  Family Practice and ${settings.productName} to charge the card on file, and I agree to the terms of ${settings.productName} and to the
  <a href="${settings.websiteURL}/consent?${CONSENT_QUERY}">Informed Consent, and Treatment and Payment Agreement</a>.</p>`;

const HELP = `<div class="modal-title">Help</div>
  <div class="center"><a href="!!TICKET_URL!!"><span class="icon icon-paper-plane"></span>&nbsp;Submit Ticket</a></div>
  <div class="center" style="padding-top:12"><a href="!!KNOWLEDGEBASE_URL!!"><button>View Knowledgebase</button></a></div>`;

const MALFORMED = `None of this may break the view: a missing key (!!NOT_EXIST!!), a marker that is never closed
  (!!NOT_VALID), a blank one (!! !!), one around punctuation (!!?,{{.}};!!) and one around a script
  (!!<script>document.body.textContent = 'A script ran'</script>!!).`;

export const renderVerbiageDemo: DemoRenderer = (page) => (
  <Stack>
    {[CONSENT, HELP, MALFORMED].map((verbiage) => (
      <View key={verbiage} style={page.style('onWhite', 'defaultPadding')}>
        <VerbiageView verbiage={verbiage} theme="text" autoHeight />
      </View>
    ))}
  </Stack>
);
