import { expect, test } from '../harness/journey';
import { shownPage } from '../steps/sign-in';
import { newestToast } from '../steps/toasts';

const link = 'ombrix://navigate?flow=enrollment&page=UseInsuranceQuestionPage';

for (const declines of [false, true]) {
  test(`a patient ${declines ? 'declines insurance' : 'names an insurer'}`, async ({ platform, openPhone }) => {
    const practice = await platform.makePractice({ people: { ann: {} } });
    const { ann } = practice.people;
    const page = await openPhone(practice, { as: ann, link });
    const form = shownPage(page, 'UseInsuranceQuestionPage');
    const send = () => form.getByRole('button', { name: 'Continue' }).click();

    await send();
    await expect(newestToast(page)).toContainText('Insurance Company Information required');
    if (declines) await form.getByRole('checkbox', { name: 'use insurance for Ann' }).check();
    else await form.getByLabel('Insurance Company Information').fill('Example Health');
    await send();

    await expect(form).toBeHidden();
    expect((await platform.readDocument(ann.healthDocumentID)).document).toMatchObject({
      insurance: declines ? { no_insurance: true } : { no_insurance: false, trading_partner_name: 'Example Health' },
    });
  });
}
