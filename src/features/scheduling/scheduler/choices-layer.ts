import { createRef, type RefObject } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import { loadInsuranceData } from '#/component/load-insurance';
import type { ResolveArgs } from '#/component/store-binding';
import { type Dayjs, dayjs } from '#/core/dates/dayjs';
import { toInstants } from '#/core/dates/free-times';
import { isSameID } from '#/core/domain/ids';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import type { VisitTypeRecord } from '#/core/records/visit-type';
import type { InstanceOf } from '#/framework/component/types';
import { CalendarField } from '#/ui/fields/calendar/calendar-field';
import { SchedulingTimeField } from '#/ui/fields/scheduling-time/scheduling-time-field';
import { SelectBoxField } from '#/ui/fields/select-box/select-box-field';
import { ProviderActions } from '#/ui/people/provider-actions';
import { SelectUserField } from '#/ui/people/select-user-field/select-user-field';

/** What is chosen. Whatever changes empties all that stands after it. */
export interface Choices {
  patient: UserRecord | null;
  visitTypeID: ID | null;
  provider: UserRecord | null;
  date: Dayjs | null;
  time: Dayjs | null;
}

/** What the choices can be made from; missing until it is loaded. */
interface Offers {
  visitTypes: readonly VisitTypeRecord[] | undefined;
  freeTimes: readonly Dayjs[] | undefined;
  visitTypesFailure: string | undefined;
  freeTimesFailure: string | undefined;
}

export interface SchedulerValues {
  selectedPatient: UserRecord | null;
  selectedProvider: UserRecord | null;
  date: Dayjs | null;
  time: Dayjs | null;
}

export interface SchedulerProps extends BaseProps {
  /** The appointment to change; without one, a new one is made. */
  visit?: VisitRecord | null;
  /** When a time was chosen, or a date or time emptied: the values after and before. */
  onChange?: (change: { values: SchedulerValues; _values: SchedulerValues }) => unknown;
  /** After a booking. */
  onUpdate?: () => unknown;
}

interface Focusable {
  focus(): unknown;
}

export const NO_CHOICES: Choices = { patient: null, visitTypeID: null, provider: null, date: null, time: null };
export const NO_OFFERS: Offers = {
  visitTypes: undefined,
  freeTimes: undefined,
  visitTypesFailure: undefined,
  freeTimesFailure: undefined,
};

/** All that a booking settles, as a text to compare. An appointment may lack any of it. */
export const getPlace = ({ visit_type_id, preferred_physician_id, scheduled_at }: Partial<VisitRecord>) =>
  [visit_type_id, preferred_physician_id, scheduled_at && dayjs(scheduled_at).valueOf()].join();

export const toPlace = ({ visitTypeID, provider, time }: Choices): Partial<VisitRecord> => ({
  visit_type_id: visitTypeID,
  preferred_physician_id: provider?.id,
  scheduled_at: time?.toISOString(),
});

const getChosenPlace = (choices: Choices) => getPlace(toPlace(choices));

export const isBookedAs = (visit: VisitRecord, choices: Choices) => getPlace(visit) === getChosenPlace(choices);

const toValues = ({ patient, provider, date, time }: Choices): SchedulerValues => ({
  selectedPatient: patient,
  selectedProvider: provider,
  date,
  time,
});

/** Whether the form still shows what was sent. A time that is no longer free may have left it. */
export const isShownAs = (shown: Choices, sent: Choices) =>
  isSameID(shown.patient?.id, sent.patient?.id) &&
  getChosenPlace({ ...shown, time: shown.time ?? sent.time }) === getChosenPlace(sent);

/** The lower layer of `Scheduler`: what is chosen step by step, and what each step can be chosen from. */
export const ChoicesLayer = componentFactory(
  'SchedulerChoicesLayer',
  ({ Parent }) =>
    class ChoicesLayer extends Parent {
      declare readonly props: SchedulerProps;
      protected readonly visitTypeField = createRef<InstanceOf<typeof SelectBoxField>>();
      protected readonly providerField = createRef<InstanceOf<typeof SelectUserField>>();
      protected readonly dateField = createRef<InstanceOf<typeof CalendarField>>();
      protected readonly timeField = createRef<InstanceOf<typeof SchedulingTimeField>>();
      /** Opens with the next drawing: until then the field is still disabled. */
      private nextField: RefObject<Focusable | null> | undefined;
      /** The appointment as the form took it over. */
      protected beginning: Partial<VisitRecord> = {};

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          ...this.getState<Choices & Offers>({ ...NO_OFFERS, ...this.readVisit(this.props.visit, args) }),
          practiceID: selectors.getCurrentPracticeID(state),
          currentUser: selectors.getCurrentUser(state),
        };
      }

      private readVisit(
        visit: VisitRecord | null | undefined,
        { state, selectors }: Pick<ResolveArgs, 'state' | 'selectors'>,
      ): Choices {
        if (!visit) return NO_CHOICES;
        const time = visit.scheduled_at ? dayjs(visit.scheduled_at) : null;
        return {
          patient: selectors.getStoredUser(state, visit.patient_id) ?? null,
          visitTypeID: visit.visit_type_id ?? null,
          provider: selectors.getStoredUser(state, visit.preferred_physician_id) ?? null,
          date: time,
          time,
        };
      }

      /** Shows where the appointment has gone. What was chosen stays, and may replace that once the person `isTold`. */
      followAppointment(visit: VisitRecord, isTold = false): void {
        const isUntouched = getChosenPlace(this.getState()) === getPlace(this.beginning);
        if (!isUntouched && !isTold) return;
        this.beginning = visit;
        if (!isUntouched) return;
        this.choose(this.getStore((operation) => this.readVisit(visit, operation)));
        this.runHandler(this.loadFreeTimes);
      }

      onPropUpdated_visit(visit: VisitRecord | null | undefined, _former: unknown, initial?: boolean): void {
        if (visit && !initial && getPlace(visit) !== getPlace(this.beginning)) this.followAppointment(visit);
      }

      override componentMounting(): void {
        super.componentMounting();
        this.beginning = this.props.visit ?? {};
        this.runHandler(this.loadVisitTypes);
        this.runHandler(this.loadFreeTimes);
      }

      override componentUpdated(): void {
        super.componentUpdated();
        const field = this.nextField;
        this.nextField = undefined;
        field?.current?.focus();
      }

      choose(choices: Partial<Choices>, offers: Partial<Offers> = {}): void {
        const { patient, visitTypeID, provider, date, time } = this.getState();
        const before: Choices = { patient, visitTypeID, provider, date, time };
        const after = { ...before, ...choices };
        this.setState({ ...choices, ...offers });
        if (after.time === time && (after.date || !date)) return;
        this.callProvidedCallback('onChange', { values: toValues(after), _values: toValues(before) });
      }

      /** The patient's insurance decides about the visit types. */
      async loadVisitTypes(): Promise<void> {
        const { patient } = this.getState();
        if (!patient) return;
        const isWanted = () => isSameID(this.getState('patient')?.id, patient.id);
        this.setState({ visitTypes: undefined, visitTypesFailure: undefined });
        try {
          const visitTypes = await this.getVisitTypesOf(patient);
          if (!isWanted()) return;
          this.setState({ visitTypes });
          if (!this.getState('visitTypeID')) this.nextField = this.visitTypeField;
        } catch (error) {
          if (isWanted()) this.setState({ visitTypesFailure: this.getErrorMessage(error) });
        }
      }

      private async getVisitTypesOf(patient: UserRecord): Promise<readonly VisitTypeRecord[]> {
        const healthRecord = this.getStore(({ state, selectors }) => selectors.findUserHealthRecord(state, patient));
        const insurance = await loadInsuranceData(this, { healthRecord, user: patient }, { awaitingState: false });
        const { data } = await this.ombrixAPI('getVisitTypes', {
          tradingPartnerID: insurance.trading_partner_id,
          userID: patient.id,
        });
        await this.getStore().multiDispatchUpdate({ data });
        return data.visit_types ?? [];
      }

      getDuration(): number {
        const visit = { ...this.props.visit, ...toPlace(this.getState()) };
        return this.getStore(({ state, selectors }) => selectors.getEstimatedDuration(state, visit));
      }

      /** Whether the chosen time may be taken by what this form itself has sent. */
      isOutcomeOpen(): boolean {
        return false;
      }

      async loadFreeTimes(): Promise<void> {
        const { provider, practiceID } = this.getState();
        if (!provider) return;
        const isWanted = () => isSameID(this.getState('provider')?.id, provider.id);
        this.setState({ freeTimes: undefined, freeTimesFailure: undefined });
        try {
          const free = await this.getScheduleAction(practiceID, provider, this.getDuration());
          // The appointment's own time is not free, but must stay selectable.
          const { preferred_physician_id, scheduled_at: ownTime } = this.beginning;
          const own = isSameID(preferred_physician_id, provider.id) && ownTime;
          if (!isWanted()) return;
          const freeTimes = toInstants(own ? [own, ...free] : free);
          const { time } = this.getState();
          this.setState({ freeTimes });
          const isTaken = time && !freeTimes.some((other) => other.isSame(time));
          if (isTaken && !this.isOutcomeOpen()) this.choose({ time: null });
        } catch (error) {
          if (isWanted()) this.setState({ freeTimesFailure: this.getErrorMessage(error) });
        }
      }

      onPatientChange(patient: UserRecord | null): void {
        this.choose({ ...NO_CHOICES, patient }, NO_OFFERS);
        this.runHandler(this.loadVisitTypes);
      }

      onVisitTypeChange(visitTypeID: ID | null): void {
        if (!visitTypeID || isSameID(visitTypeID, this.getState('visitTypeID'))) return;
        this.nextField = this.providerField;
        this.choose(
          { visitTypeID, provider: null, date: null, time: null },
          { freeTimes: undefined, freeTimesFailure: undefined },
        );
      }

      onProviderChange(provider: UserRecord | null): void {
        if (provider) this.nextField = this.dateField;
        this.choose({ provider, date: null, time: null }, { freeTimes: undefined, freeTimesFailure: undefined });
        this.runHandler(this.loadFreeTimes);
      }

      onSelectDate(date: Dayjs): void {
        this.nextField = this.timeField;
        this.choose({ date, time: null });
      }

      onSelectTime(time: Dayjs): void {
        this.choose({ time });
      }
    },
  { mixins: [ProviderActions] },
);
