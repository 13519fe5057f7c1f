/*
 * Walks translated screens on a 360 by 640 phone and checks that their captions can be read whole.
 * The first loop signs a Spanish and a Russian reader in to the demo practice, books a visit,
 * opens the account page and signs out; the page that each step yields is where the next press is
 * made. The second loop makes a practice of its own for each locale and opens the sections of the
 * health history one after another.
 */
import type { Locator } from '@playwright/test';
import type { PageName } from '#/component/route-names';
import { DEMO_HANDLE, PRACTICE_PASSWORD } from '../../practice/accounts';
import { expect, test } from '../harness/journey';
import { FULL_HISTORY } from '../steps/health-history';
import { expectLegible } from '../steps/legible';
import { chooseFromMenu, openMenu, pressBrowserBack, waitForSlideEnd } from '../steps/navigation';
import { shownPage, signIn } from '../steps/sign-in';
import { newestToast } from '../steps/toasts';

/**
 * The titles are sought in the header, the words name buttons, and the patterns match dates and
 * ages whose numbers vary. The Russian age pattern is open at its end, so "21 год", "22 года" and
 * "35 лет" all pass. A free day must match from its first letter, as "lunes, 5 de mayo de 2025,
 * Disponible" does.
 */
const READERS = [
  {
    email: 'spanish@example.test',
    titles: {
      patient: 'Seleccione un paciente',
      type: 'Tipo de consulta',
      provider: 'Seleccione un médico',
      details: '¿Qué le ocurre?',
      schedule: 'Programar consulta',
      confirmation: 'Confirmación',
      account: 'Mi cuenta',
    },
    words: {
      select: 'Seleccionar',
      schedule: 'Programar',
      next: 'Continuar',
      logout: 'Cerrar sesión',
      yes: 'Sí',
      close: 'Cerrar',
    },
    dateHint: '(MM/DD/AAAA)',
    age: /Femenino, \d+ años/,
    missingAnswer: 'Falta responder',
    freeDay: /^\S+ \d+ de [a-z]+ de \d{4}, Disponible$/,
    appointment: /\d+ de [a-z]+, \d+:\d\d [ap]m/,
  },
  {
    email: 'russian@example.test',
    titles: {
      patient: 'Выберите пациента',
      type: 'Тип приёма',
      provider: 'Выберите врача',
      details: 'Что вас беспокоит?',
      schedule: 'Запись на приём',
      confirmation: 'Подтверждение',
      account: 'Мой аккаунт',
    },
    words: { select: 'Выбрать', schedule: 'Запись', next: 'Продолжить', logout: 'Выйти', yes: 'Да', close: 'Закрыть' },
    dateHint: '(ММ/ДД/ГГГГ)',
    age: /Женский, \d+ (лет|год)/,
    missingAnswer: 'Нужен ответ',
    freeDay: /^[а-я]+, \d+ [а-я]+ \d{4}, Доступ/,
    appointment: /\d+ [а-я]+ в \d+:\d\d/,
  },
];

const SMALL_PHONE = { width: 360, height: 640 };

for (const { email, titles, words, dateHint, age, missingAnswer, freeDay, appointment } of READERS) {
  test(`${email} reads whole captions in her language until she signs out`, async ({ platform, openPhone }) => {
    const page = await openPhone(platform.practice(DEMO_HANDLE), { viewport: SMALL_PHONE });
    // A string name matches any button that contains it, so "Programar" may find several; taking
    // the last keeps the click from failing on more than one match.
    const press = (area: Locator, name: string | RegExp) => area.getByRole('button', { name }).last().click();
    // Waits for the translated title and the content before measuring, so that a page still
    // filling is not judged. Without content given, /./ still demands one character, which an
    // empty page lacks. The page comes back so that the caller can press within it.
    const read = async (name: PageName, title: string, content?: string | RegExp) => {
      const shown = shownPage(page, name);
      const header = page.getByTestId('headerBar').filter({ hasText: title });
      await expect(header).toBeVisible();
      await expect(shown).toContainText(content ?? /./);
      await expectLegible(header);
      await expectLegible(shown);
      return shown;
    };
    await signIn(page, { email, password: PRACTICE_PASSWORD });

    await (await read('ChoosePatientPage', titles.patient, age)).getByText(age).click();
    const types = await read('VisitTypePage', titles.type, words.select);
    // The visit type is found by its English name, while the button inside it must bear the
    // translated word.
    await press(types.getByRole('treeitem').filter({ hasText: 'Follow-up' }), words.select);
    await press(await read('SelectProviderPage', titles.provider, words.schedule), words.schedule);

    const details = await read('VisitDetailsPage', titles.details, words.next);
    // Pressed with nothing answered, to bring up the translated complaint. Once it is closed, a
    // single character in the first text box is enough for the same button to lead on.
    await press(details, words.next);
    await expect(newestToast(page)).toContainText(missingAnswer);
    await page.getByRole('button', { name: words.close }).click();
    await details.getByRole('textbox').first().fill('…');
    await press(details, words.next);

    // The day comes before the reading here, because the reading waits for a time such as 9:30,
    // and the slot pressed next belongs to the chosen day.
    await press(shownPage(page, 'ScheduleVisitPage'), freeDay);
    const schedule = await read('ScheduleVisitPage', titles.schedule, /\d:\d\d/);
    await schedule
      .getByTestId(/^timeSlot/)
      .last()
      .click();
    await press(schedule, words.next);
    await read('VisitConfirmationPage', titles.confirmation, appointment);

    // A locator looks its element up anew at each use, so this one serves both openings of the
    // menu.
    const menu = page.getByTestId('sideMenu');
    await openMenu(page);
    await expectLegible(menu);
    await press(menu, titles.account);
    await read('PersonalInfoPage', titles.account, dateHint);

    await openMenu(page);
    await press(menu, words.logout);
    await expectLegible(page.getByRole('alertdialog'));
    await press(page.getByRole('alertdialog'), words.yes);
    // The English caption shows that her language ended with her session.
    await expect(shownPage(page, 'LoginPage').getByRole('button', { name: 'Sign In' })).toBeVisible();
  });
}

for (const locale of ['es_MX', 'ru_RU']) {
  test(`on a small phone a patient's whole health history is read in ${locale}`, async ({ platform, openPhone }) => {
    const practice = await platform.makePractice({
      preferences: FULL_HISTORY,
      people: { ann: { preferences: { locale } } },
    });
    const page = await openPhone(practice, { as: practice.people.ann, viewport: SMALL_PHONE });
    await chooseFromMenu(page, 'PatientChartPage');
    const chart = shownPage(page, 'PatientChartPage');
    const sections = chart.getByRole('button');
    // The list taken below does not wait for buttons to appear; without this line it could be
    // empty, and the test would pass having opened nothing.
    await expect(sections.first()).toBeVisible();
    for (const section of await sections.all()) {
      await section.click();
      // The chart must be gone and the slide over before anything is measured, or the letters
      // would be judged in motion. The whole body is measured because each section opens a page of
      // its own.
      await expect(chart).toBeHidden();
      await waitForSlideEnd(page);
      await expectLegible(page.locator('body'));
      await pressBrowserBack(page);
      await expect(chart).toBeVisible();
    }
  });
}
