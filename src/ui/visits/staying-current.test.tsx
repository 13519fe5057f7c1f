import { APIError } from '#/api/api-error';
import { componentFactory } from '#/component/component-factory';
import { pass } from '#/testing/fake-time';
import { renderComponent } from '#/testing/render';
import { createStandInApplication } from '#/testing/stand-in-application';
import { StayingCurrent } from './staying-current';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

function show(isList = false) {
  const load = jest.fn().mockResolvedValue(undefined);
  const Appointments = componentFactory(
    'Appointments',
    ({ Parent }) =>
      class Appointments extends Parent {
        override refreshAppointments = load;
        override listsAppointments = isList;
        override render() {
          return null;
        }
      },
    { mixins: [StayingCurrent] },
  );
  const app = createStandInApplication();
  renderComponent(<Appointments />, { app });
  return { app, load };
}

test('a phone that wakes up without a network loads the appointments once there is one', async () => {
  const { app, load } = show();
  const lost = new APIError('', { response: { status: 500, isUnanswered: true } });
  load.mockRejectedValueOnce(lost).mockRejectedValueOnce(lost);
  app.emit('cameToFront');
  await pass(1500);
  expect(load).toHaveBeenCalledTimes(2);
  await pass(60_000);
  expect(load).toHaveBeenCalledTimes(3);
});

test.each([
  ['a list', 1],
  ['a single appointment', 0],
])('several bookings at once have %s loaded %i times', async (shown, times) => {
  const { app, load } = show(shown === 'a list');
  for (let count = 0; count < 5; count++) {
    app.emit('appointmentPlaced');
    await pass(100);
  }
  await pass(5000);
  expect(load).toHaveBeenCalledTimes(times);
});
