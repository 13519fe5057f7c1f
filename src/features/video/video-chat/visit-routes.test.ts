import { standInPage } from '#/testing/launch-app';
import { createNavigation } from '#/testing/render-page';
import './video-chat-page';

beforeAll(() => standInPage('patientHome', 'UpcomingVisitPage', { firstInFlow: true }));

test.each([
  ['unsubmitted', 'UpcomingVisitPage'],
  ['scheduled', 'UpcomingVisitPage'],
  ['impending', 'UpcomingVisitPage'],
  ['submitted', 'VideoChatPage'],
])('the way into a visit that is %s ends on %s', async (state, page) => {
  const { app, service } = createNavigation();
  service.admit = async (route) => route;
  const session = { currentUserID: 2, masterUserID: 2, visit: { visitID: 7 } };
  await app.store.multiDispatchUpdate({
    data: { users: [{ id: 2, role: 'patient' }], visits: [{ id: 7, state, patient_id: 2 }], session },
  });
  const arrived = await service.navigateTo({ flow: 'visit' });
  await arrived?.finalizePromise;
  expect(arrived?.page).toBe(page);
});

test('a guest with an account takes nothing of the visit home', async () => {
  const { app, service } = createNavigation();
  const { store } = app;
  await store.multiDispatchUpdate({
    data: {
      users: [{ id: 2, role: 'patient', email: 'bob@example.test' }],
      visits: [{ id: 7, obfuscated_id: 'abc', state: 'active', patient_id: 1, preferred_physician_id: 3 }],
      session: { currentUserID: 2, masterUserID: 2, currentlySelectedPatientID: 1, visit: { visitID: 7 } },
    },
  });
  service.getNext({ flow: 'visit', page: 'VideoChatPage' });
  await store.finalizeDispatch();
  const { visits, session } = store.getState().data;
  expect([visits, session.visit.visitID, session.currentlySelectedPatientID]).toEqual([{}, null, null]);
});
