import { expect, type Locator, type Page } from '@playwright/test';
import type { TestSwitches } from '../../practice/test-switches/client';
import type { OpenPhone } from '../harness/journey';
import { shownPage } from '../steps/sign-in';
import { openVisitHistory, tapVisit, visitRows } from '../steps/waiting-room';

const PROCEDURE = {
  id: 7,
  kind: 'robust',
  label: 'Procedure',
  output: 'Consent: ~consent~. Remarks: ~remarks~. Signed by ~esignature~',
  questions: [
    { kind: 'boolean', config: { name: 'consent', label: 'Consent', yes_label: 'Given', no_label: 'Refused' } },
    { kind: 'string', config: { name: 'remarks', label: 'Remarks', validate: '' } },
    {
      kind: 'esignature',
      config: { name: 'esignature', label: 'Signature', output: '<p>Signed: <span class="physician-name"></span></p>' },
    },
  ],
};

const CHART_QUESTIONS = [
  { name: 'history', label: 'History', templates: [{ id: 1, kind: 'text', label: 'Cold', output: 'Runny nose.' }] },
  { name: 'procedure', label: 'Procedure note', templates: [PROCEDURE] },
];

const TRIGGERS = [
  {
    name: 'records',
    label: 'Send to records',
    kind: 'activevisit:chart',
    url: 'https://records.test/records-system',
    method: 'POST',
    version: 2,
    data: [
      { key: 'patient_full_name', foreign_key: 'patient' },
      { key: 'visit_chart_questions', foreign_key: 'notes' },
      { key: 'currentUser.vault_secret_key', foreign_key: 'stolen' },
    ],
  },
];

/** A provider's phone with the summary of a finished visit, and that visit's document. */
export async function openSummary(platform: TestSwitches, openPhone: OpenPhone) {
  const practice = await platform.makePractice({
    details: { chart_questions: CHART_QUESTIONS },
    preferences: { triggers: TRIGGERS },
    people: {
      ann: {},
      bob: {},
      doc: { role: 'physician', first_name: 'Maya', last_name: 'Okafor' },
      colleague: { role: 'physician' },
    },
    visits: {
      held: { state: 'completed', patient: 'ann', reason: 'Cough' },
      other: { state: 'completed', patient: 'bob', reason: 'Earache' },
    },
  });
  const { ann, doc, colleague } = practice.people;
  const openAs = async (person: { token: string }) => {
    const phone = await openPhone(practice, { as: person });
    await shownPage(phone, 'WaitingRoomPage').waitFor();
    await tapVisit(visitRows(await openVisitHistory(phone), ann.fullName));
    await expect(shownPage(phone, 'VisitSummaryPage')).toContainText(ann.fullName);
    return phone;
  };
  const phone = await openAs(doc);
  const readDocument = async () => (await platform.readDocument(practice.visits.held.health_doc_id)).document;
  return {
    practice,
    phone,
    summary: shownPage(phone, 'VisitSummaryPage'),
    readDocument,
    /** The same visit on a colleague's phone. */
    openColleaguesPhone: () => openAs(colleague),
  };
}

export async function openChart(phone: Page): Promise<Locator> {
  await shownPage(phone, 'VisitSummaryPage').getByRole('button', { name: 'Chart', exact: true }).click();
  const chart = shownPage(phone, 'ChartingPage');
  await expect(chart.getByLabel('Chief Complaint')).toBeVisible();
  return chart;
}

/** From the menu of a chart field. */
export async function chooseTemplate(chart: Locator, question: number, name: string): Promise<void> {
  await chart.getByRole('button', { name: 'More' }).nth(question).click();
  await chart.getByRole('option', { name }).click();
}
