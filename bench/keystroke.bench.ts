import type { Page } from '@playwright/test';
import { watchKeystrokes } from './lib/keystrokes';
import { buildPage, slowDown, withPage } from './lib/page';
import { measureInTurns } from './lib/turns';
import { median, report } from './report';

const ROUNDS = 10;
/** Inputs of the field demo page by test id. */
const INPUTS = {
  text: 'TextField-default',
  phone: 'PhoneField-default',
  date: 'DateField-2-default',
  money: 'MoneyField-default',
};
const KEYS: Record<string, string> = {
  bare: 'headache',
  [INPUTS.text]: 'headache',
  [INPUTS.phone]: '55501001',
  [INPUTS.date]: '12252020',
  [INPUTS.money]: '12500.75',
};

declare const demoFields: Record<string, { render(): unknown }>;
declare const drawnFields: Set<string>;
declare const keystrokes: number[];

function noteDrawnFields() {
  Object.assign(globalThis, { drawnFields: new Set() });
  for (const [name, field] of Object.entries(demoFields)) {
    const { render } = field;
    field.render = () => {
      drawnFields.add(name);
      return render.call(field);
    };
  }
}

/** The median keystroke, and how many other fields were drawn meanwhile. */
async function typeInto(page: Page, name: string, keys: string) {
  const input = page.getByTestId(name);
  // An amount is shown anew as the focus arrives, which would take back the selection that `fill` deletes.
  await input.focus();
  await input.fill('');
  // The field before has yet to lose its focus mark, and this one's caption to shrink.
  await page.waitForTimeout(400);
  await page.evaluate(() => {
    keystrokes.length = 0;
    drawnFields.clear();
  });
  await page.keyboard.type(keys, { delay: 20 });
  const { times, drawn } = await page.evaluate(() => ({ times: keystrokes, drawn: [...drawnFields] }));
  if (times.length !== keys.length) throw new Error(`${name} took ${times.length} of ${keys.length} keys`);
  if ((await input.inputValue()).replace(/[-/]/g, '') !== keys) throw new Error(`${name} refused some of ${keys}`);
  if (name !== 'bare' && !drawn.includes(name)) throw new Error(`The drawings of ${name} went unseen`);
  return { time: median(times), others: drawn.filter((other) => other !== name).length };
}

async function measure(page: Page) {
  await page.goto('/');
  await page.getByTestId(INPUTS.text).waitFor();
  await watchKeystrokes(page);
  await page.evaluate(noteDrawnFields);
  await slowDown(page);

  let othersDrawn = 0;
  const typical = await measureInTurns(Object.keys(KEYS), ROUNDS, async (name) => {
    const { time, others } = await typeInto(page, name, KEYS[name] ?? '');
    othersDrawn += others;
    return time;
  });

  for (const [kind, input] of Object.entries(INPUTS)) {
    const name = `keystroke in a ${kind} field, against a bare input`;
    report({ name, value: typical(input), unit: 'ms', baseline: typical('bare'), atMost: 3 });
  }
  report({ name: 'other fields drawn while typing', value: othersDrawn, atMost: 0 });
}

void buildPage('bench/entries/keystroke.tsx').then((folder) => withPage(folder, measure));
