import { NEIGHBOURHOOD_PHARMACY } from '../../practice/pharmacies/directory';
import { test } from '../harness/journey';
import { shownPage } from '../steps/sign-in';
import { openVisitHistory, tapVisit, visitRows } from '../steps/waiting-room';

for (const name of ['PrescriptionPanel', 'SupplyPanel', 'PatientProfilePanel']) {
  test(`demo ${name}`, async ({ platform, openPhone }) => {
    const practice = await platform.makePractice({ people: { doc: { role: 'physician' } } });
    const page = await openPhone(practice, {
      link: `ombrix://navigate?flow=demo&page=MiscDemoPage&component=${name}`,
    });
    await page.waitForTimeout(3000);
    await page.screenshot({ path: `/tmp/rxshots/demo-${name}.png` });
    if (name === 'PrescriptionPanel') {
      await page.getByRole('button', { name: /Edit: Ibuprofen/ }).click();
      await page.waitForTimeout(1500);
      await page.screenshot({ path: `/tmp/rxshots/demo-${name}-form.png` });
      await page.getByRole('button', { name: 'Cancel' }).click();
      await page.getByTestId('addPrescription').click();
      await page.waitForTimeout(1000);
      await page.screenshot({ path: `/tmp/rxshots/demo-${name}-add.png` });
    }
    if (name === 'PatientProfilePanel') {
      await page.getByTestId('healthRecords').click();
      await page.waitForTimeout(500);
      await page.screenshot({ path: `/tmp/rxshots/demo-${name}-records.png` });
      await page.getByTestId('visitHistory').click();
      await page.waitForTimeout(500);
      await page.screenshot({ path: `/tmp/rxshots/demo-${name}-visits.png` });
      await page.getByText('Sore throat').click();
      await page.waitForTimeout(1500);
      await page.screenshot({ path: `/tmp/rxshots/demo-${name}-visit.png`, fullPage: true });
    }
  });
}

for (const locale of ['es_MX', 'ru_RU']) {
  test(`language ${locale}`, async ({ platform, openPhone }) => {
    const { id, pharmacy_id: dosespot_pharmacy_id, store_name: name } = NEIGHBOURHOOD_PHARMACY;
    const extras = { pharmacy: { id, dosespot_pharmacy_id, name, active: true }, pharmacy_id: id };
    const practice = await platform.makePractice({
      preferences: { eprescribe: true },
      people: { ann: { extras }, doc: { role: 'physician', preferences: { locale } } },
      visits: { held: { state: 'completed', patient: 'ann' } },
    });
    const phone = await openPhone(practice, { as: practice.people.doc });
    await shownPage(phone, 'WaitingRoomPage').waitFor();
    await tapVisit(visitRows(await openVisitHistory(phone)));
    await shownPage(phone, 'VisitSummaryPage')
      .getByText(locale === 'es_MX' ? 'Recetar' : 'Э-рецепт')
      .click();
    await phone.waitForTimeout(1000);
    await phone.screenshot({ path: `/tmp/rxshots/${locale}-summary.png` });
    await phone.setViewportSize({ width: 360, height: 640 });
    await phone.getByTestId('addPrescription').click();
    await phone
      .getByRole('dialog')
      .getByRole('button', { name: locale === 'es_MX' ? 'Medicamento' : 'Лекарство' })
      .click();
    await phone.getByTestId('medicationName').fill('ibuprofen');
    await phone.getByRole('option').first().click();
    await phone.waitForTimeout(1000);
    await phone.screenshot({ path: `/tmp/rxshots/${locale}-form.png` });
    await phone.getByTestId('saveRX').click();
    await phone.waitForTimeout(500);
    await phone.screenshot({ path: `/tmp/rxshots/${locale}-invalid.png` });
  });
}
