import { act } from '@testing-library/react-native';
import { createRef } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { VisitRecord } from '#/core/records/visit';
import type { InstanceOf } from '#/framework/component/types';
import { renderComponent } from '#/testing/render';
import { AppActions } from './app-actions';

const Host = componentFactory('Host', ({ Parent }) => class Host extends Parent {}, { mixins: [AppActions] });

const PATIENT = {
  id: 1,
  email: 'pat@example.test',
  vault_id: 'vault',
  health_doc_id: 'doc',
  vault_access_token: 'key',
};

function renderHost(visits: VisitRecord[]) {
  const host = createRef<InstanceOf<typeof Host>>();
  const data = { users: [PATIENT], visits, session: { masterUserID: 1, currentUserID: 1 } };
  const { app, store } = renderComponent(<Host ref={host} />, { state: { data } });
  jest.spyOn(app.api.zemloxAPI, 'getPHIDocument').mockResolvedValue({});
  jest.spyOn(app.api.ombrixAPI, 'getVisitTypes').mockResolvedValue({ data: { visit_types: [] }, meta: {} });
  return { host, app, store };
}

test.each([
  ['Unscheduled', 'ScheduleVisitPage'],
  ['unsubmitted', 'GeneralAllergiesQuestionPage'],
  ['submitted', undefined],
])('a request whose visit is %s resumes at %s', async (state, page) => {
  const { host, app, store } = renderHost([{ id: 4, state, patient_id: 1 }]);
  const result = await act(async () => host.current?.requestVisit());
  const nextRoute = page && { flow: 'editVisit', page };
  expect(result?.nextRoute).toEqual(nextRoute);
  expect(app.navigation.navigateTo.mock.calls).toEqual(page ? [[nextRoute]] : []);
  expect(store.getState().data.session.visit.visitID).toBe(page ? 4 : null);
});

test('a request that is still loading takes nobody out of a visit opened meanwhile', async () => {
  const impending = { id: 5, state: 'impending', patient_id: 1 };
  const { host, app } = renderHost([{ id: 4, state: 'unsubmitted', patient_id: 1 }, impending]);
  await act(() => Promise.all([host.current?.requestVisit(), host.current?.loadVisitIntoSession(impending)]));
  expect(app.navigation.navigateTo).not.toHaveBeenCalled();
});

test('a request that can not be loaded says so and opens no page', async () => {
  const { host, app } = renderHost([{ id: 4, state: 'unsubmitted', patient_id: 1 }]);
  jest.spyOn(console, 'info').mockImplementation(() => {});
  jest.spyOn(app.api.ombrixAPI, 'getVisitTypes').mockRejectedValue(new Error('No network'));
  await act(() => expect(host.current?.requestVisit()).rejects.toThrow('No network'));
  expect(app.toasts).toMatchObject([{ message: 'No network' }]);
  expect(app.navigation.navigateTo).not.toHaveBeenCalled();
});
