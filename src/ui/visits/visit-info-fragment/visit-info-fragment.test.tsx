import { screen } from '@testing-library/react-native';
import { pass } from '#/testing/fake-time';
import { renderComponent } from '#/testing/render';
import { VisitDetailsPanel } from '#/wide-screen/visits/visit-details-panel/visit-details-panel';
import { VisitInfoFragment } from './visit-info-fragment';

const visit = { id: 7, state: 'completed' };
const questions = [{ name: 'reason', label: 'Reason', response: 'A rash' }];
const state = { data: { visits: [visit], session: { visit: { visitID: visit.id, questions } } } };

test.each([
  ['the panel', <VisitDetailsPanel key="" />, ['Visit Details', 'A rash', 'The survey was not taken.']],
  ['without the rating', <VisitInfoFragment key="" visit={visit} hideRating />, ['A rash']],
  ["a visit that is not the session's", <VisitInfoFragment key="" visit={{ id: 8, state: 'completed' }} />, []],
])('%s', async (_name, element, texts) => {
  jest.useFakeTimers();
  renderComponent(element, { state });
  await pass(100);
  expect(screen.queryAllByText(/Details|rash|not taken/).map(({ props }) => props.children)).toEqual(texts);
});
