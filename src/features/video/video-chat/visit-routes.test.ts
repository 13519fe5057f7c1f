import { standInPage } from '#/testing/launch-app';
import { createNavigation } from '#/testing/render-page';
import './video-chat-page';

beforeAll(() => {
  standInPage('auth', 'LoginPage', { next: { flow: 'patientHome' } });
  standInPage('patientHome', 'UpcomingVisitPage', { firstInFlow: true });
});

test.each([
  ['unsubmitted', 'UpcomingVisitPage'],
  ['scheduled', 'UpcomingVisitPage'],
  ['submitted', 'VideoChatPage'],
])('the way into a visit that is %s ends on %s', async (state, page) => {
  const { app, service } = createNavigation();
  service.admit = async (route) => route;
  await app.store.multiDispatchUpdate({ data: { visits: [{ id: 7, state }], session: { visit: { visitID: 7 } } } });
  const arrived = await service.navigateTo({ flow: 'visit' });
  await arrived?.finalizePromise;
  expect(arrived?.page).toBe(page);
});
