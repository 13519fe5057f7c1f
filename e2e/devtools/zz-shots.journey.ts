import { test } from '../harness/journey';
import { chooseDemo, demoLink } from '../steps/demo';

test('shots', async ({ platform, openPhone, trouble }) => {
  test.setTimeout(300_000);
  const page = await openPhone(await platform.makePractice({}), { link: demoLink('MiscDemoPage') });
  await page.getByRole('combobox', { name: 'Component to Demo' }).click();
  await page.getByRole('option').first().waitFor();
  const names = await page.getByRole('option').allInnerTexts();
  await page.getByRole('option').last().click();
  for (const name of names) {
    await chooseDemo(page, name);
    await page.waitForTimeout(1200);
    await page.screenshot({ path: `/tmp/dvshots/${name}.png` });
    const all = await page.locator('body').innerText();
    const alerts = all.split('\n').filter((line) => /sends nothing|required|argument|went wrong|loadInsur|error|could not|try again/i.test(line));
    console.log(name, JSON.stringify(alerts), trouble.seen.splice(0).join('\n').slice(0, 300));
  }
});
