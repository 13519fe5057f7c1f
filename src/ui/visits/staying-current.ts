import { isWorthRepeating } from '#/api/api-error';
import { mixinFactory } from '#/component/component-factory';
import { Events } from '#/component/events';
import { GrowingPause } from '#/core/growing-pause';

const REPETITION = 'stayingCurrent';
/** Several may be booked at once. */
const BOOKING_PAUSE_MS = 1000;

/** For what shows appointments: nothing tells a running app that one was moved. */
export const StayingCurrent = mixinFactory(
  'StayingCurrent',
  ({ Parent }) =>
    class StayingCurrent extends Parent {
      /** Whether appointments that are booked meanwhile belong in it, too. */
      readonly listsAppointments: boolean = false;
      private readonly refreshPause = new GrowingPause();

      override componentMounted(): void {
        super.componentMounted();
        const refresh = () => this.runHandler(this.stayCurrent);
        this.on('cameToFront', refresh, this.getApp());
        this.on('practiceJoined', refresh, this.getApp());
        if (!this.listsAppointments) return;
        this.on('appointmentPlaced', () => this.delay(refresh, BOOKING_PAUSE_MS, 'appointmentPlaced'), this.getApp());
      }

      /** Loads anew what the host shows, which stays in sight meanwhile. Let a failure through: it is repeated then. */
      async refreshAppointments(): Promise<void> {}

      /** Refreshes, again after growing pauses for as long as there is no answer: a phone often wakes up without a network. */
      async stayCurrent(): Promise<void> {
        this.clearDelay(REPETITION);
        try {
          await this.refreshAppointments();
          this.refreshPause.reset();
        } catch (error) {
          if (!isWorthRepeating(error)) throw error;
          this.delay(this.stayCurrent, this.refreshPause.take(), REPETITION);
        }
      }
    },
  Events,
);
