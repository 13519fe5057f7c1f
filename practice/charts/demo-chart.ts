import type { ChartQuestion } from '#/core/records/practice';
import { RECORDS_SYSTEM_PATH } from './charts-area';

const PROCEDURE_FORM = {
  id: 104,
  kind: 'robust',
  label: 'Procedure note with consent',
  output: 'Procedure: ~procedure~\nConsent given: ~consent~\nRemarks: ~remarks~\n\nSigned by ~esignature~',
  questions: [
    { kind: 'string', config: { name: 'procedure', label: 'Procedure', required: true } },
    {
      kind: 'boolean',
      config: {
        name: 'consent',
        label: 'Did the patient consent?',
        yes_label: 'Yes',
        no_label: 'No',
        yes_output: 'yes, by word of mouth',
        no_output: 'no',
      },
    },
    { kind: 'text', config: { name: 'remarks', label: 'Remarks', required: false, validate: '' } },
    {
      kind: 'esignature',
      config: {
        name: 'esignature',
        label: 'Type your full name to sign',
        output: '<div>I confirm what stands above. Signed: <span class="physician-name"></span></div>',
      },
    },
  ],
};

/** What the demo's provider writes after a visit. */
export const DEMO_CHART_QUESTIONS: ChartQuestion[] = [
  {
    id: 91,
    name: 'subjective',
    label: 'History of present illness',
    templates: [
      { id: 101, kind: 'text', label: 'Cold', output: 'Runny nose and sore throat for ___ days. No fever.' },
      { id: 102, kind: 'text', label: 'Rash', output: 'Itching rash since ___. No new food, drug or detergent.' },
    ],
  },
  {
    id: 92,
    name: 'assessment',
    label: 'Assessment and plan',
    links_to_patient_details: true,
    templates: [
      { id: 103, kind: 'text', label: 'Rest and fluids', output: 'Rest, fluids, and a call if it gets worse.' },
    ],
  },
  { id: 93, name: 'procedures', label: 'Procedures', templates: [PROCEDURE_FORM] },
];

export const DEMO_TRIGGERS = [
  {
    name: 'records-system',
    label: 'Send to our records system',
    kind: 'activevisit:chart',
    url: `https://records.test${RECORDS_SYSTEM_PATH}`,
    method: 'POST',
    content_type: 'application/json',
    version: 2,
    data: [
      { key: 'patient_full_name', foreign_key: 'patient.name' },
      { key: 'patient_dob', foreign_key: 'patient.born' },
      { key: 'visit_id', foreign_key: 'visit.id' },
      { key: 'visit_request_questions', foreign_key: 'visit.complaint' },
      { key: 'visit_chart_questions', foreign_key: 'visit.notes' },
      { key: 'prescriptions', foreign_key: 'visit.prescriptions' },
    ],
  },
];
