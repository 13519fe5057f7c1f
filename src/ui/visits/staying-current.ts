import { mixinFactory } from '#/component/component-factory';
import { Events } from '#/component/events';

/** For what shows appointments: nothing tells a running app that one was moved. */
export const StayingCurrent = mixinFactory(
  'StayingCurrent',
  ({ Parent }) =>
    class StayingCurrent extends Parent {
      override componentMounted(): void {
        super.componentMounted();
        const refresh = () => this.runHandler(this.refreshAppointments);
        this.on('cameToFront', refresh, this.getApp());
        this.on('practiceJoined', refresh, this.getApp());
      }

      /** Loads anew what the host shows, which stays in sight meanwhile. */
      async refreshAppointments(): Promise<void> {}
    },
  Events,
);
