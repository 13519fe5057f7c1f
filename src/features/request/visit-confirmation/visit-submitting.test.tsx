import { screen, userEvent, waitFor } from '@testing-library/react-native';
import { APIError } from '#/api/api-error';
import '#/application/pages/billing-pages';
import '#/application/pages/request-pages';
import '#/application/pages/video-pages';
import { renderPage } from '#/testing/render-page';
import { createStandInApplication } from '#/testing/stand-in-application';

const users = [
  { id: 1, role: 'patient', email: 'ann@example.test' },
  { id: 2, role: 'physician', email: 'doc@example.test' },
];
const visit = { id: 7, state: 'impending', patient_id: 1, preferred_physician_id: 2, visit_type_id: 3 };

test.each([
  ['into the call', undefined, 'visit'],
  ['by way of a new card, if the old one is refused', 'preauth-error', 'preAuth'],
])('"Join Now" leads to an appointment that is due %s', async (_case, refusal, flow) => {
  const app = createStandInApplication();
  const api = app.api.ombrixAPI;
  jest.spyOn(api, 'createVisitTermsAgreement').mockResolvedValue({} as never);
  const step = jest.spyOn(api, 'updateVisitState');
  if (refusal) step.mockRejectedValue(new APIError(refusal, { response: { status: 402 } }));
  else step.mockResolvedValue('submitted' as never);
  const session = { masterUserID: 1, currentUserID: 1, visit: { visitID: 7 } };
  const data = { users, visits: [visit], visit_types: [{ id: 3, name: 'Urgent Care' }], session };
  const { service } = await renderPage(
    { flow: 'requestVisit', page: 'VisitConfirmationPage' },
    { app, state: { data } },
  );
  await userEvent.press(screen.getByRole('checkbox'));
  await userEvent.press(screen.getByTestId('visitSubmit'));
  await waitFor(() => expect(service.getCurrentFlow()).toBe(flow));
  expect(step).toHaveBeenCalledWith({ visitID: 7, state: 'begin_impending' });
});
