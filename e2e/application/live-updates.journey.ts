import { expect, test } from '../harness/journey';
import { shownPage } from '../steps/sign-in';

test('a change made elsewhere shows without a reload, also one made while the connection was down', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({
    people: { doc: { role: 'physician' }, ann: {}, bo: {}, cy: {} },
  });
  const { doc, ann, bo, cy } = practice.people;
  let isLineDown = false;
  const page = await openPhone(practice, {
    as: doc,
    prepare: (page) =>
      page.routeWebSocket(/\/app\//, (socket) => (isLineDown ? socket.close() : socket.connectToServer())),
  });
  const room = shownPage(page, 'WaitingRoomPage');
  const listeners = () => platform.countSubscribers(practice.channel);
  await expect(room).toBeVisible();
  await expect.poll(listeners).toBe(1);

  await platform.push(practice.channel, 'visitStateChanged', { visit_id: { wrong: 'shape' } });
  const first = await practice.addVisit({ state: 'submitted', patient: 'ann' });
  await expect(room).toContainText(ann.fullName);

  isLineDown = true;
  await platform.dropConnections(doc);
  await expect.poll(listeners).toBe(0);
  await platform.moveVisit(first, 'canceled', ann);
  await practice.addVisit({ state: 'submitted', patient: 'bo' });
  isLineDown = false;
  await expect(room).toContainText(bo.fullName, { timeout: 45_000 });
  await expect(room).not.toContainText(ann.fullName);

  await practice.addVisit({ state: 'submitted', patient: 'cy' });
  await expect(room).toContainText(cy.fullName);
});
