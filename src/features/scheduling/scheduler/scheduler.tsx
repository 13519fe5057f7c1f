import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { DEFAULT_DATE_FORMAT } from '#/core/dates/dates';
import type { Dayjs } from '#/core/dates/dayjs';
import { listTimesOfDay } from '#/core/dates/free-times';
import { getDateFormat } from '#/core/dates/written-dates';
import { isSameID } from '#/core/domain/ids';
import type { UserRecord } from '#/core/records/user';
import { SessionEndedError } from '#/core/session-ended-error';
import type { TextTermKey } from '#/locales/terms';
import { CalendarField } from '#/ui/fields/calendar/calendar-field';
import { Form } from '#/ui/fields/form/form';
import { SchedulingTimeField } from '#/ui/fields/scheduling-time/scheduling-time-field';
import { SelectBoxField } from '#/ui/fields/select-box/select-box-field';
import type { NewPatient } from '#/ui/people/select-user-field/new-patient-form';
import { SelectUserField } from '#/ui/people/select-user-field/select-user-field';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { LoadFailure } from '#/ui/toolkit/lists/load-failure/load-failure';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { type Choices, ChoicesLayer, NO_CHOICES, NO_OFFERS } from './choices-layer';
import { schedulerStyles } from './scheduler-styles';

const asList = (date: Dayjs | null) => (date ? [date] : []);

/** The form by which staff book an appointment for a patient, or move one. */
export const Scheduler = componentFactory(
  'Scheduler',
  ({ Parent }) =>
    class Scheduler extends Parent {
      override styleSheet = schedulerStyles;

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

      /** An appointment whose answer got lost stands in the calendar all the same, and must not be made twice. */
      private async findBooked({ patient, provider, time }: Choices) {
        if (!patient || !time) return undefined;
        const data = await this.ombrixAPI('getScheduledVisits', {
          page: -1,
          filters: {
            search: patient.full_name,
            beginning: time.subtract(1, 'day').format(DEFAULT_DATE_FORMAT),
            through: time.add(1, 'day').format(DEFAULT_DATE_FORMAT),
          },
        });
        const isBooked = data.visits?.some(
          ({ patient_id, preferred_physician_id, scheduled_at }) =>
            isSameID(patient_id, patient.id) &&
            isSameID(preferred_physician_id, provider?.id) &&
            time.isSame(scheduled_at),
        );
        return isBooked ? data : undefined;
      }

      async scheduleVisitAction(): Promise<void> {
        const choices = this.getState();
        const { patient, provider, visitTypeID, time, practiceID } = choices;
        const visitID = this.props.visit?.id;
        if (!patient) throw new Error(this.langTerm('error_generic_error_message'));
        const booking = this.ombrixAPI('scheduleVisit', {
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
        const data = await booking.catch(async (error: unknown) => {
          if (visitID || error instanceof SessionEndedError) throw error;
          const booked = await this.findBooked(choices).catch(() => undefined);
          if (!booked) throw error;
          return booked;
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
              caption={this.langTerm('schedule_visit')}
              disabled={isBooking}
              style={this.style('button')}
              onPress={this.onScheduleVisit}
            />
          </View>
        );
      }
    },
  ChoicesLayer,
);
