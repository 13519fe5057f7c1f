import type { VisitRecord } from '#/core/records/visit';
import { NEXT_ROUTE } from '#/navigation/route-entry';
import { createNavigation } from '#/testing/render-page';
import { enterUpcomingVisits } from './upcoming-visit-entry';

function prepare(visits: VisitRecord[]) {
  const { app, service } = createNavigation();
  jest.spyOn(app.api.ombrixAPI, 'getScheduledVisitsForPatients').mockResolvedValue({ visits, users: [] });
  jest
    .spyOn(app.api.ombrixAPI, 'getVisits')
    .mockResolvedValue({ visits: [], users: [], addresses: [], pharmacies: [], phi: [] });
  const enter = (isOvertaken = () => false) =>
    enterUpcomingVisits({ ...service.getEntryArgs('forward'), NEXT_ROUTE, isOvertaken });
  return { app, enter };
}

test('a deferred route wins, brings its parameters and is used once', async () => {
  const { app, enter } = prepare([]);
  const redirectBack = { flow: 'account', urlParams: { filter: 'open' } };
  await app.store.multiDispatchUpdate({ ui: { redirectBack } });

  expect(await enter()).toMatchObject({ flow: 'account', reset: true });
  expect(app.store.getState().ui.intentParams).toEqual({ filter: 'open' });
  expect(await enter()).toEqual({ flow: 'requestVisit', reset: true });
});

test('visits that come after a sign-out have not failed to load for the next person', async () => {
  const { app, enter } = prepare([]);
  const { dispatch, actions, getState } = app.store;
  jest.spyOn(app.api.ombrixAPI, 'getScheduledVisitsForPatients').mockImplementation(async () => {
    await dispatch(actions.updateSessionMasterUserID(2));
    return { visits: [], users: [] };
  });
  await enter();
  expect(getState().ui.upcomingVisitsFailed).toBe(false);
});

test('a half-done request that fails to open leaves the patient at home, with the reason', async () => {
  const { app, enter } = prepare([{ id: 1, state: 'unsubmitted' }]);
  app.loadVisitIntoSession.mockRejectedValue(new Error('The vault is closed'));

  expect(await enter()).toBe(true);
  expect(app.toasts).toMatchObject([{ type: 'error', message: 'The vault is closed' }]);
});

test('a half-done request that loads late is not at hand for whoever has gone elsewhere', async () => {
  const { app, enter } = prepare([{ id: 1, state: 'unsubmitted' }]);
  app.loadVisitIntoSession.mockImplementation(async (_visit, options) => options?.isWanted?.() ?? true);

  expect(await enter(() => true)).toBe(false);
});
