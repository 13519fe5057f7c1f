import { APIError } from '#/api/api-error';
import { componentFactory } from '#/component/component-factory';
import { pass } from '#/testing/fake-time';
import { renderComponent } from '#/testing/render';
import { createStandInApplication } from '#/testing/stand-in-application';
import { StayingCurrent } from './staying-current';

test('a phone that wakes up without a network loads the appointments once there is one', async () => {
  jest.useFakeTimers();
  const load = jest.fn().mockResolvedValue(undefined);
  const Appointments = componentFactory(
    'Appointments',
    ({ Parent }) =>
      class Appointments extends Parent {
        override refreshAppointments = load;
        override render() {
          return null;
        }
      },
    { mixins: [StayingCurrent] },
  );
  const app = createStandInApplication();
  renderComponent(<Appointments />, { app });

  const lost = new APIError('', { response: { status: 500, isUnanswered: true } });
  load.mockRejectedValueOnce(lost).mockRejectedValueOnce(lost);
  app.emit('cameToFront');
  await pass(1500);
  expect(load).toHaveBeenCalledTimes(2);
  await pass(60_000);
  expect(load).toHaveBeenCalledTimes(3);
  jest.useRealTimers();
});
