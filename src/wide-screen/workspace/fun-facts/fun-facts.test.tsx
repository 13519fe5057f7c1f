import { act, screen } from '@testing-library/react-native';
import { renderComponent } from '#/testing/render';
import { createStandInApplication } from '#/testing/stand-in-application';
import { FunFacts } from './fun-facts';

const SPANISH = { locale: 'es_MX', fact: 'En español' };
const ENGLISH = { locale: 'en_US', fact: 'In English' };

test.each([
  ['what it is given', [SPANISH, ENGLISH], async () => [], 'In English'],
  ["the server's facts", [], async () => [SPANISH, ENGLISH], 'In English'],
  ['nothing in another language', [SPANISH], async () => [ENGLISH], undefined],
  ['nothing after a failure', undefined, () => Promise.reject(new Error('offline')), undefined],
])('the card tells %s', async (_case, facts, answer, fact) => {
  const app = createStandInApplication();
  jest.spyOn(app.api.ombrixAPI, 'getFunFacts').mockImplementation(answer);
  renderComponent(<FunFacts facts={facts} />, { app });
  await act(async () => {});
  expect(screen.queryByText(/In English|En español/)?.props.children).toBe(fact);
  expect(app.toasts).toEqual([]);
});
