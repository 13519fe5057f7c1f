import { mixinFactory } from '#/component/component-factory';
import { dayjs } from '#/core/dates/dayjs';
import { offsetInMinutes } from '#/core/dates/time-zones';
import type { ID } from '#/core/records/id';
import type { IntegrationSchedulability } from '#/core/records/schedule';
import type { UserRecord } from '#/core/records/user';

const DAYS_AHEAD = 45;

/** What is left of today's open appointments in an external schedule, less the time that the visit has already. */
function listOpenAppointments({ appointments, offset }: IntegrationSchedulability, ownTime?: string | null): string[] {
  const now = dayjs();
  return (appointments ?? [])
    .map(({ date, starttime }) => dayjs.utc(`${date} ${starttime}`, 'MM/DD/YYYY HH:mm'))
    .map((wallClock) => dayjs(wallClock.subtract(offsetInMinutes(offset), 'minute').valueOf()))
    .filter((time) => time.isValid() && !time.isBefore(now) && time.isSame(now, 'day'))
    .filter((time) => !ownTime || !time.isSame(ownTime, 'minute'))
    .map((time) => time.format('YYYY-MM-DDTHH:mmZ'));
}

export const ProviderActions = mixinFactory(
  'ProviderActions',
  ({ Parent }) =>
    class ProviderActions extends Parent {
      /** The provider's free times for a visit of so many minutes, in ISO 8601 with the device's offset. */
      async getScheduleAction(
        practiceID: ID | null | undefined,
        provider: UserRecord | null | undefined,
        duration: number | string | null | undefined,
      ): Promise<string[]> {
        if (provider?.integration_schedulability) {
          const visit = this.getStore(({ state, selectors }) => selectors.getCurrentVisit(state));
          return listOpenAppointments(provider.integration_schedulability, visit?.scheduled_at);
        }
        const query = { practiceID, providerID: provider?.id, duration, days: DAYS_AHEAD };
        return (await this.ombrixAPI('getProviderSchedule', query)).times;
      }
    },
);
