import { expect, type Locator, type Page } from '@playwright/test';
import { NEIGHBOURHOOD_PHARMACY } from '../../practice/pharmacies/directory';
import type { Prescription } from '../../practice/prescriptions/prescriptions';
import type { TestSwitches } from '../../practice/test-switches/client';
import type { OpenPhone } from '../harness/journey';
import { chooseOption } from '../steps/enrollment';
import { shownPage } from '../steps/sign-in';
import { openVisitHistory, tapVisit, visitRows } from '../steps/waiting-room';

/** A provider's phone with the prescriptions of a finished visit, whose patient has a pharmacy. */
export async function openPrescribing(platform: TestSwitches, openPhone: OpenPhone) {
  const { id: pharmacy_id, pharmacy_id: dosespot_pharmacy_id, store_name: name } = NEIGHBOURHOOD_PHARMACY;
  const pharmacy = { id: pharmacy_id, dosespot_pharmacy_id, name, active: true };
  const practice = await platform.makePractice({
    preferences: { eprescribe: true },
    people: { ann: { extras: { pharmacy, pharmacy_id } }, doc: { role: 'physician' } },
    visits: { held: { state: 'completed', patient: 'ann' } },
  });
  /** The provider may hold several. */
  const openSummary = async () => {
    const phone = await openPhone(practice, { as: practice.people.doc });
    await shownPage(phone, 'WaitingRoomPage').waitFor();
    await tapVisit(visitRows(await openVisitHistory(phone), practice.people.ann.fullName));
    await shownPage(phone, 'VisitSummaryPage').getByRole('button', { name: 'ePrescribe' }).click();
    const summary = shownPage(phone, 'PrescribeSummaryPage');
    await expect(summary).toContainText('Pharmacy');
    return { phone, summary, form: shownPage(phone, 'EditPrescriptionPage') };
  };

  const readStored = async () => {
    const [visit] = await practice.storedVisits();
    return (visit?.extras.prescriptions ?? []) as Prescription[];
  };
  const readDocument = async () => (await platform.readDocument(practice.visits.held.health_doc_id)).document;
  return { practice, openSummary, ...(await openSummary()), readStored, readDocument };
}

export async function addPrescription(phone: Page, kind: 'Medication' | 'Supply'): Promise<void> {
  await shownPage(phone, 'PrescribeSummaryPage').getByTestId('addPrescription').click();
  await phone.getByRole('dialog').getByRole('button', { name: kind }).click();
}

/** One tablet twice a day for 30 days. */
export async function prescribeTablets(phone: Page, term: string, strength: string): Promise<void> {
  const form = shownPage(phone, 'EditPrescriptionPage');
  await addPrescription(phone, 'Medication');
  await chooseMedication(form, term, strength);
  await chooseOption(form, 'Frequency', 'Twice a day');
  await form.getByLabel('Dose').fill('1');
  await form.getByLabel('Duration').fill('30');
  await form.getByRole('button', { name: 'Save' }).click();
}

export async function chooseMedication(form: Locator, term: string, strength: string): Promise<void> {
  await form.getByLabel('Name').fill(term);
  await form.getByRole('option', { name: term }).click();
  await chooseOption(form, 'Strength', strength);
}
