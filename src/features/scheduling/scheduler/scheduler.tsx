import { createRef, type ReactNode, type RefObject } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import { loadInsuranceData } from '#/component/load-insurance';
import type { ResolveArgs } from '#/component/store-binding';
import { type Dayjs, dayjs } from '#/core/dates/dayjs';
import { listTimesOfDay, toInstants } from '#/core/dates/free-times';
import { getDateFormat } from '#/core/dates/written-dates';
import { generateHealthRecordFromUser } from '#/core/domain/health-records';
import { isSameID } from '#/core/domain/ids';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import type { VisitTypeRecord } from '#/core/records/visit-type';
import type { InstanceOf } from '#/framework/component/types';
import type { TextTermKey } from '#/locales/terms';
import { CalendarField } from '#/ui/fields/calendar/calendar-field';
import { Form } from '#/ui/fields/form/form';
import { SchedulingTimeField } from '#/ui/fields/scheduling-time/scheduling-time-field';
import { SelectBoxField } from '#/ui/fields/select-box/select-box-field';
import { ProviderActions } from '#/ui/people/provider-actions';
import type { NewPatient } from '#/ui/people/select-user-field/new-patient-form';
import { SelectUserField } from '#/ui/people/select-user-field/select-user-field';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { LoadFailure } from '#/ui/toolkit/lists/load-failure/load-failure';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { schedulerStyles } from './scheduler-styles';

/** What is chosen. Whatever changes empties all that stands after it. */
interface Choices {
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

const NO_CHOICES: Choices = { patient: null, visitTypeID: null, provider: null, date: null, time: null };
const NO_OFFERS: Offers = {
  visitTypes: undefined,
  freeTimes: undefined,
  visitTypesFailure: undefined,
  freeTimesFailure: undefined,
};

const toValues = ({ patient, provider, date, time }: Choices): SchedulerValues => ({
  selectedPatient: patient,
  selectedProvider: provider,
  date,
  time,
});

const asList = (date: Dayjs | null) => (date ? [date] : []);

/** The form by which staff book an appointment for a patient, or move one. */
export const Scheduler = componentFactory(
  'Scheduler',
  ({ Parent }) =>
    class Scheduler extends Parent {
      declare readonly props: SchedulerProps;
      override styleSheet = schedulerStyles;
      private readonly visitTypeField = createRef<InstanceOf<typeof SelectBoxField>>();
      private readonly providerField = createRef<InstanceOf<typeof SelectUserField>>();
      private readonly dateField = createRef<InstanceOf<typeof CalendarField>>();
      private readonly timeField = createRef<InstanceOf<typeof SchedulingTimeField>>();
      /** Opens with the next drawing: until then the field is still disabled. */
      private nextField: RefObject<Focusable | null> | undefined;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          ...this.getState<Choices & Offers>({ ...NO_OFFERS, ...this.readVisit(args) }),
          practiceID: selectors.getCurrentPracticeID(state),
          currentUser: selectors.getCurrentUser(state),
        };
      }

      private readVisit({ state, selectors }: ResolveArgs): Choices {
        const { visit } = this.props;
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

      override componentMounting(): void {
        super.componentMounting();
        this.runHandler(this.loadVisitTypes);
        this.runHandler(this.loadFreeTimes);
      }

      override componentUpdated(): void {
        super.componentUpdated();
        const field = this.nextField;
        this.nextField = undefined;
        field?.current?.focus();
      }

      private choose(choices: Partial<Choices>, offers: Partial<Offers> = {}): void {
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
        const healthRecord = this.getStore(
          ({ state, selectors }) =>
            selectors.getUserHealthRecord(state, patient) ??
            generateHealthRecordFromUser(patient, selectors.getCurrentUser(state)),
        );
        const insurance = await loadInsuranceData(this, { healthRecord, user: patient }, { awaitingState: false });
        const { data } = await this.ombrixAPI('getVisitTypes', {
          tradingPartnerID: insurance.trading_partner_id,
          userID: patient.id,
        });
        await this.getStore().multiDispatchUpdate({ data });
        return data.visit_types ?? [];
      }

      private getDuration(): number {
        const { provider } = this.getState();
        return this.getStore(({ state, selectors }) => selectors.getEstimatedDuration(state, provider?.id));
      }

      async loadFreeTimes(): Promise<void> {
        const { provider, practiceID } = this.getState();
        const { visit } = this.props;
        if (!provider) return;
        const isWanted = () => isSameID(this.getState('provider')?.id, provider.id);
        this.setState({ freeTimes: undefined, freeTimesFailure: undefined });
        try {
          const free = await this.getScheduleAction(practiceID, provider, this.getDuration());
          // The visit's own time is not free, but must stay selectable.
          const own = isSameID(visit?.preferred_physician_id, provider.id) && visit?.scheduled_at;
          if (isWanted()) this.setState({ freeTimes: toInstants(own ? [own, ...free] : free) });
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

      async addNewPatientAction(patient: NewPatient): Promise<UserRecord> {
        const { practiceID, currentUser } = this.getState();
        const answer = await this.ombrixAPI('addPatient', {
          patient,
          practiceID,
          providerID: currentUser?.id,
          skipWelcomeEmail: true,
        });
        const created = answer.user?.patient_lite;
        if (!created) throw new Error(this.langTerm('error_generic_error_message'));
        await this.getStore().multiDispatchUpdate({ data: { users: [created] } });
        return created;
      }

      async onNewPatient(data: NewPatient): Promise<UserRecord> {
        const patient = await this.runAction('addNewPatient', data);
        this.showToastSuccess(this.langTerm('patient_successfully_created'));
        return patient;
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

      async scheduleVisitAction(): Promise<void> {
        const { patient, provider, visitTypeID, time, practiceID } = this.getState();
        const visitID = this.props.visit?.id;
        if (!patient) throw new Error(this.langTerm('error_generic_error_message'));
        const data = await this.ombrixAPI('scheduleVisit', {
          visitID,
          practiceID,
          provider,
          patient,
          visitTypeID,
          date: time,
          time,
          duration_quantity: this.getDuration(),
          duration_unit: 'Minutes',
          health_record: visitID ? undefined : await this.addIntakeDocument(patient),
        });
        await this.getStore().multiDispatchUpdate({ data });
      }

      async onScheduleVisit(): Promise<void> {
        await this.validateFormData();
        await this.runAction({ name: 'scheduleVisit', awaiting: 'scheduleVisit' });
        const isMoved = Boolean(this.props.visit);
        if (!isMoved) this.choose(NO_CHOICES, NO_OFFERS);
        this.showToastSuccess(this.langTerm(isMoved ? 'scheduled_visit_updated' : 'visit_scheduled'));
        this.callProvidedCallback('onUpdate');
      }

      private renderNobodyFound(title: TextTermKey, hint: TextTermKey, ways: TextTermKey[]): ReactNode {
        return (
          <View style={this.style('nobodyFound')}>
            <AdvancedText style={this.style('nobodyFoundTitle')}>{this.langTerm(title)}</AdvancedText>
            <AdvancedText style={this.style('nobodyFoundHint')}>{this.langTerm(hint)}</AdvancedText>
            {ways.map((way) => (
              <AdvancedText key={way} style={this.style('nobodyFoundHint')}>
                {this.langTerm(way, '• {term}')}
              </AdvancedText>
            ))}
          </View>
        );
      }

      renderNoPatientMessage(): ReactNode {
        const ways: TextTermKey[] = ['date_of_birth', 'email_address', 'first_last_name'];
        return this.renderNobodyFound('no_patient_found', 'you_may_also_enter', ways);
      }

      renderNoProviderMessage(): ReactNode {
        return this.renderNobodyFound('no_provider_found', 'please_search_by', ['first_last_name']);
      }

      override render(): ReactNode {
        const { patient, visitTypes, visitTypesFailure, visitTypeID, provider, freeTimes, freeTimesFailure } =
          this.getState();
        const { date, time } = this.getState();
        // Until the answer comes, the fields go on naming what is being booked.
        const isBooking = this.isWaiting('scheduleVisit');
        return (
          <View style={this.style('container', this.props.style)}>
            <Form ref={this.setFormReference} fieldSpacing={this.styleProp('DEFAULT_PADDING') / 2}>
              {!this.props.visit && (
                <SelectUserField
                  field="patient"
                  caption={this.langTerm('patient', '{^^term}')}
                  testID="editAppointmentPatient"
                  value={patient}
                  validate="required"
                  pageSize={10}
                  disabled={isBooking}
                  hidePopupOnBlur
                  emptyMessage={this.renderNoPatientMessage}
                  onNewUser={this.onNewPatient}
                  onChange={this.onPatientChange}
                />
              )}
              <SelectBoxField
                ref={this.visitTypeField}
                field="visitType"
                caption={this.langTerm('visit_type')}
                testID="editAppointmentVisitType"
                options={visitTypes}
                displayField="name"
                valueField="id"
                value={visitTypeID}
                validate="required"
                disabled={!visitTypes || isBooking}
                onChange={this.onVisitTypeChange}
              />
              {visitTypesFailure && <LoadFailure message={visitTypesFailure} onRetry={this.loadVisitTypes} />}
              <SelectUserField
                ref={this.providerField}
                mode="providers"
                field="provider"
                caption={this.langTerm('provider', '{^^term}')}
                testID="editAppointmentProvider"
                value={provider}
                validate="required"
                visitTypeID={visitTypeID}
                disabled={!visitTypeID || isBooking}
                hidePopupOnBlur
                emptyMessage={this.renderNoProviderMessage}
                onChange={this.onProviderChange}
              />
              <CalendarField
                ref={this.dateField}
                field="date"
                format={getDateFormat(this.getCurrentLocale(), 'numericDay')}
                caption={this.langTerm('date', '{^^term}')}
                testID="editAppointmentDate"
                value={date}
                validate="required"
                highlightedDates={freeTimes}
                firstHighlightedDate
                selectedDates={this.memoize(asList, date)}
                forceDateSelection
                allowPastDate={false}
                disabled={!provider || isBooking}
                waiting={!freeTimes && !freeTimesFailure}
                onSelectDate={this.onSelectDate}
              />
              {freeTimesFailure && <LoadFailure message={freeTimesFailure} onRetry={this.loadFreeTimes} />}
              {freeTimes?.length === 0 && (
                <AdvancedText style={this.style('nobodyFoundHint')}>{this.langTerm('no_available_times')}</AdvancedText>
              )}
              <SchedulingTimeField
                ref={this.timeField}
                field="time"
                format={getDateFormat(this.getCurrentLocale(), 'timeSlot')}
                caption={this.langTerm('time', '{^^term}')}
                testID="editAppointmentTime"
                timeSlots={this.memoize(listTimesOfDay, freeTimes, date)}
                selectedTimeSlots={asList(time)}
                value={time}
                validate="required"
                disabled={!date || isBooking}
                onSelectTime={this.onSelectTime}
              />
            </Form>
            <Button
              eventID="scheduleVisit"
              testID="scheduleEditedAppointment"
              caption={this.langTerm('schedule_visit', '{^^term}')}
              disabled={isBooking}
              style={this.style('button')}
              onPress={this.onScheduleVisit}
            />
          </View>
        );
      }
    },
  { mixins: [ProviderActions] },
);
