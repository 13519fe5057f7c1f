import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { DEFAULT_DATE_FORMAT } from '#/core/dates/dates';
import { isSameID } from '#/core/domain/ids';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import { fetchVisit } from '#/push/visit-event';
import { reload } from '#/store/reload';
import { write } from '#/store/write';
import { type Choices, ChoicesLayer, getPlace, isBookedAs } from './choices-layer';

/** What a booking changes: whoever shows the appointment asks `selectors.isBeingWritten`. */
export const getAppointmentSubject = (visit: VisitRecord | null | undefined) =>
  visit ? `appointment ${visit.id}` : 'new appointment';

/** The middle layer of `Scheduler`: it books what is chosen, once, and never over a colleague's change. */
export const BookingLayer = componentFactory(
  'SchedulerBookingLayer',
  ({ Parent }) =>
    class BookingLayer extends Parent {
      /** What was sent, any of which may be booked though no answer came. */
      private tries: Choices[] = [];
      private formerVisits: readonly VisitRecord[] = [];

      override resolveState(args: ResolveArgs) {
        const isBeingBooked = args.selectors.isBeingWritten(args.state, getAppointmentSubject(this.props.visit));
        return { ...super.resolveState(args), isBeingBooked };
      }

      async scheduleVisitAction(): Promise<void> {
        const choices = this.getState();
        const { visit } = this.props;
        const { patient } = choices;
        if (!patient) throw new Error(this.langTerm('error_generic_error_message'));

        const subject = getAppointmentSubject(visit);
        const { selectors, getState } = this.getStore();
        if (!selectors.getOpenWrite(getState(), subject)) {
          this.tries = [];
          this.formerVisits = selectors.getVisits(getState());
        }
        this.tries.push(choices);
        if (visit) await this.checkUnmoved(visit);
        await write<VisitRecord | undefined>(this, {
          subject,
          send: async (booked) =>
            booked && isBookedAs(booked, choices) ? booked : this.book(choices, patient, booked ?? visit),
          find: () => (visit ? this.findMoved(visit) : this.findBooked(patient)),
        });
      }

      private async book(choices: Choices, patient: UserRecord, visit: VisitRecord | null | undefined) {
        const { provider, visitTypeID, time } = choices;
        const data = await this.ombrixAPI('scheduleVisit', {
          visitID: visit?.id,
          practiceID: this.getState('practiceID'),
          provider,
          patient,
          visitTypeID,
          date: time,
          time,
          duration_quantity: this.getDuration(),
          duration_unit: 'Minutes',
          health_record: visit ? undefined : await this.addIntakeDocument(patient),
        });
        await this.getStore().multiDispatchUpdate({ data });
        return data.visit;
      }

      /** A new one for each try: a booking whose answer got lost may have taken the former. */
      private async addIntakeDocument(patient: UserRecord) {
        const { document_id } = await this.getAPI().zemloxAPI.addDocument({
          vaultID: patient.vault_vault_id ?? '',
          vaultAccessToken: this.getState('currentUser')?.vault_access_token,
          document: { reason: '' },
        });
        return { document_id };
      }

      private async findBooked(patient: UserRecord): Promise<VisitRecord | undefined> {
        for (const sent of this.tries.filter((choices) => isSameID(choices.patient?.id, patient.id))) {
          const filters = {
            search: patient.full_name,
            beginning: sent.time?.subtract(1, 'day').format(DEFAULT_DATE_FORMAT),
            through: sent.time?.add(1, 'day').format(DEFAULT_DATE_FORMAT),
          };
          const answer = await reload(this, () => this.ombrixAPI('getScheduledVisits', { page: -1, filters }));
          const booked = answer?.visits.find(
            (visit) =>
              isSameID(visit.patient_id, patient.id) &&
              isBookedAs(visit, sent) &&
              !this.formerVisits.some(({ id }) => isSameID(id, visit.id)),
          );
          if (booked) return booked;
        }
        return undefined;
      }

      private async findMoved({ id }: VisitRecord): Promise<VisitRecord | undefined> {
        const visit = await fetchVisit(this, id);
        return visit && this.tries.some((sent) => isBookedAs(visit, sent)) ? visit : undefined;
      }

      /** Fails when a colleague has moved the appointment since the form was opened. The next save is on purpose. */
      private async checkUnmoved({ id }: VisitRecord): Promise<void> {
        // The form may follow the appointment during the request, but not what is being saved.
        const { beginning } = this;
        const visit = await this.getAPI().withinSession(fetchVisit(this, id));
        if (!visit || getPlace(visit) === getPlace(beginning)) return;
        if (this.tries.some((sent) => isBookedAs(visit, sent))) return;
        this.followAppointment(visit, true);
        const time = this.writeDate(visit.scheduled_at, 'booking');
        throw new Error(this.langTerm('appointment_was_moved', { time }));
      }
    },
  ChoicesLayer,
);
