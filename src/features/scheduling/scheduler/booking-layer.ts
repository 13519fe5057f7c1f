import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { DEFAULT_DATE_FORMAT } from '#/core/dates/dates';
import { isSameID } from '#/core/domain/ids';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import { SilentError } from '#/core/silent-error';
import { get } from '#/core/utils/records';
import { fetchVisit } from '#/push/visit-event';
import { reload } from '#/store/reload';
import { settle, type Tries, write } from '#/store/write';
import { StayingCurrent } from '#/ui/visits/staying-current';
import { askAbout } from '#/ui/visits/visit-question';
import { type Choices, ChoicesLayer, getPlace, isBookedAs, isShownAs, toPlace } from './choices-layer';
import { watchMove } from './watch-move';

/** What a booking changes: whoever shows the appointment asks `selectors.isBeingWritten`. */
export const getAppointmentSubject = (visit: VisitRecord | null | undefined) =>
  visit ? `appointment ${visit.id}` : 'new appointment';

const isMeant = (choices: Choices) => (visit: VisitRecord) =>
  isSameID(visit.patient_id, choices.patient?.id) && isBookedAs(visit, choices);

/** The middle layer of `Scheduler`: it books what is chosen, once, and never over a colleague's change. */
export const BookingLayer = componentFactory(
  'SchedulerBookingLayer',
  ({ Parent }) =>
    class BookingLayer extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const choices = super.resolveState(args);
        const open = selectors.getOpenWrite(state, getAppointmentSubject(this.props.visit));
        return {
          ...choices,
          isBeingBooked: open?.isUnderWay === true,
          /** What got no answer stands among the appointments. */
          isFoundBooked: Boolean(open) && selectors.getScheduledVisits(state).some(isMeant(choices)),
        };
      }

      onStateUpdated_isFoundBooked(isFound: boolean): void {
        if (isFound) this.runHandler(this.stayCurrent);
      }

      async scheduleVisitAction(): Promise<void> {
        const choices = this.getState();
        const { visit } = this.props;
        // The form may follow the appointment during the request, but not what is being saved.
        const { beginning } = this;
        const { patient } = choices;
        if (!patient) throw new Error(this.langTerm('error_generic_error_message'));

        await write<VisitRecord | undefined, Choices>(this, {
          subject: getAppointmentSubject(visit),
          visit: visit ?? { ...toPlace(choices), patient_id: patient.id, patient_data: patient },
          item: { id: patient.id },
          wish: choices,
          former: this.getStore(({ state, selectors }) => selectors.getVisits(state)),
          check: async () => {
            if (visit) await this.checkUnmoved(visit, beginning, choices);
            return undefined;
          },
          send: async (booked) => {
            if (booked && isBookedAs(booked, choices)) return booked;
            const isMoved = booked && !visit && (await this.isToBeMoved(booked, choices));
            return this.book(choices, patient, isMoved ? booked : visit);
          },
          find: (tries) => (visit ? this.findMoved(visit, tries) : this.findBooked(patient, tries)),
        });
        if (visit) watchMove(this, getAppointmentSubject(visit), { ...visit, ...toPlace(choices) });
      }

      /** An earlier try has booked another time after all. That one may be corrected now, or be wanted as well. */
      private isToBeMoved(booked: VisitRecord, { time }: Choices): Promise<boolean> {
        const question = this.langTerm('booked_after_all', { time: this.writeDate(time, 'appointment') });
        return new Promise((resolve, reject) => {
          this.showConfirmModal({
            title: this.langTerm('please_confirm'),
            message: askAbout(this, booked, question),
            denyButtonCaption: this.langTerm('book_both'),
            confirmButtonCaption: this.langTerm('move_appointment'),
            onClose: ({ result = -1 }) => (result < 0 ? reject(new SilentError('Unanswered')) : resolve(result === 1)),
          });
        });
      }

      override componentMounted(): void {
        super.componentMounted();
        this.runHandler(this.stayCurrent);
      }

      override isOutcomeOpen(): boolean {
        const { selectors, getState } = this.getStore();
        return Boolean(selectors.getOpenWrite(getState(), getAppointmentSubject(this.props.visit)));
      }

      /** Settles a booking that got no answer: the next one would be taken for its correction. */
      override async refreshAppointments(): Promise<void> {
        if (this.props.visit || !this.isOutcomeOpen()) return;
        let sent: Choices | undefined;
        const find = async (tries: Tries<Choices>) => {
          sent = tries.wishes.at(-1);
          const shown = this.getState();
          const isCorrected = isSameID(shown.patient?.id, sent?.patient?.id) && sent && !isShownAs(shown, sent);
          // What is being corrected stays open: the save will ask.
          return sent?.patient && !isCorrected ? this.findBooked(sent.patient, tries) : undefined;
        };
        const booked = await settle(this, { subject: getAppointmentSubject(null), find }).catch((error: unknown) => {
          throw get(error, 'cause') ?? error;
        });
        if (booked && sent) this.onBookingFound(booked, sent);
      }

      onBookingFound(_booked: VisitRecord, _sent: Choices): void {}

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

      private async findBooked(patient: UserRecord, { wishes, isNew }: Tries<Choices>) {
        const isBooked = (sent: Choices) => (visit: VisitRecord) => isMeant(sent)(visit) && isNew(visit);
        const latestFirst = [...wishes].reverse();
        const { selectors, getState } = this.getStore();
        const known = selectors.getScheduledVisits(getState());
        // A push event may have told of it.
        const told = latestFirst.map((sent) => known.find(isBooked(sent))).find(Boolean);
        if (told) return told;
        for (const sent of latestFirst) {
          const filters = {
            search: patient.full_name,
            beginning: sent.time?.subtract(1, 'day').format(DEFAULT_DATE_FORMAT),
            through: sent.time?.add(1, 'day').format(DEFAULT_DATE_FORMAT),
          };
          const answer = await reload(this, () => this.ombrixAPI('getScheduledVisits', { page: -1, filters }));
          const booked = answer.visits.find(isBooked(sent));
          if (booked) return booked;
        }
        return undefined;
      }

      private async findMoved({ id }: VisitRecord, { wishes }: Tries<Choices>) {
        const visit = await fetchVisit(this, id);
        return visit && wishes.some((sent) => isBookedAs(visit, sent)) ? visit : undefined;
      }

      /** Fails when a colleague has moved the appointment since the form was opened. The next save is on purpose. */
      private async checkUnmoved(
        { id }: VisitRecord,
        beginning: Partial<VisitRecord>,
        choices: Choices,
      ): Promise<void> {
        const visit = await this.getAPI().withinSession(fetchVisit(this, id));
        if (!visit || getPlace(visit) === getPlace(beginning) || isBookedAs(visit, choices)) return;
        this.followAppointment(visit, true);
        const time = this.writeDate(visit.scheduled_at, 'booking');
        throw new Error(this.langTerm('appointment_was_moved', { time }));
      }
    },
  { parent: ChoicesLayer, mixins: [StayingCurrent] },
);
