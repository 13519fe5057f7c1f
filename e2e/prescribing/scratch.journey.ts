import { expect, test } from '../harness/journey';
import { addPrescription, chooseMedication, openPrescribing } from './clinic';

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

test('small screen', async ({ platform, openPhone }) => {
  const { phone, summary, form } = await openPrescribing(platform, openPhone);
  await phone.setViewportSize({ width: 360, height: 640 });
  await phone.screenshot({ path: '/tmp/rxshots/small-summary.png' });
  await addPrescription(phone, 'Medication');
  await chooseMedication(form, 'Ibuprofen', '600 mg');
  await phone.screenshot({ path: '/tmp/rxshots/small-form.png' });
  await form.getByRole('button', { name: 'Save' }).click();
  await phone.waitForTimeout(500);
  await phone.screenshot({ path: '/tmp/rxshots/small-invalid.png' });
  await expect(summary).toHaveCount(0);
});
