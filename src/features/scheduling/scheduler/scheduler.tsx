import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { nameVisit } from '#/component/visit-name';
import type { Dayjs } from '#/core/dates/dayjs';
import { listTimesOfDay } from '#/core/dates/free-times';
import { getDateFormat } from '#/core/dates/written-dates';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import type { TextTermKey } from '#/locales/terms';
import { fetchVisit } from '#/push/visit-event';
import { CalendarField } from '#/ui/fields/calendar/calendar-field';
import { Form } from '#/ui/fields/form/form';
import { SchedulingTimeField } from '#/ui/fields/scheduling-time/scheduling-time-field';
import { SelectBoxField } from '#/ui/fields/select-box/select-box-field';
import type { PatientFiling } from '#/ui/people/patient-filing';
import type { NewPatient } from '#/ui/people/select-user-field/new-patient-form';
import { SelectUserField } from '#/ui/people/select-user-field/select-user-field';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { LoadFailure } from '#/ui/toolkit/lists/load-failure/load-failure';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { BookingLayer } from './booking-layer';
import { type Choices, isShownAs, NO_CHOICES, NO_OFFERS } from './choices-layer';
import { schedulerStyles } from './scheduler-styles';

const asList = (date: Dayjs | null) => (date ? [date] : []);

/** The form by which staff book an appointment for a patient, or move one. */
export const Scheduler = componentFactory(
  'Scheduler',
  ({ Parent }) =>
    class Scheduler extends Parent {
      override styleSheet = schedulerStyles;

      async addNewPatientAction(patient: NewPatient, filing: PatientFiling): Promise<UserRecord> {
        const { practiceID, currentUser } = this.getState();
        const request = { patient, practiceID, providerID: currentUser?.id, skipWelcomeEmail: true };
        const created = await filing.file(this, { ...patient, practice_id: practiceID }, async () => {
          const { user } = await this.ombrixAPI('addPatient', request);
          if (!user?.patient_lite) throw new Error(this.langTerm('error_generic_error_message'));
          return user.patient_lite;
        });
        if (!created) throw new Error(this.langTerm('error_generic_error_message'));
        await this.getStore().multiDispatchUpdate({ data: { users: [created] } });
        return created;
      }

      async onNewPatient(data: NewPatient, filing: PatientFiling): Promise<UserRecord> {
        const patient = await this.runAction('addNewPatient', data, filing);
        this.showToastSuccess(this.langTerm('patient_successfully_created'));
        return patient;
      }

      async onScheduleVisit(): Promise<void> {
        await this.validateFormData();
        try {
          await this.runAction({ name: 'scheduleVisit', awaiting: 'scheduleVisit' });
        } catch (error) {
          this.runHandler(this.askWhatIsLeft);
          throw error;
        }
        const isMoved = Boolean(this.props.visit);
        if (!isMoved) this.choose(NO_CHOICES, NO_OFFERS);
        this.showToastSuccess(this.langTerm(isMoved ? 'scheduled_visit_updated' : 'visit_scheduled'));
        this.callProvidedCallback('onUpdate');
      }

      override onBookingFound(booked: VisitRecord, sent: Choices): void {
        if (isShownAs(this.getState(), sent)) this.choose(NO_CHOICES, NO_OFFERS);
        this.showToastSuccess(`${nameVisit(this, booked)}: ${this.langTerm('visit_scheduled')}`);
      }

      /** After a failure: a colleague may have taken the time, or moved the appointment. */
      async askWhatIsLeft(): Promise<void> {
        const { visit } = this.props;
        // Asked for its effect on the store; without an answer, the next save asks again.
        if (visit) await fetchVisit(this, visit.id).catch(() => {});
        await this.loadFreeTimes();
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
        const { date, time, isBeingBooked } = this.getState();
        // Until the answer comes, the fields go on naming what is being booked.
        const isBooking = this.isWaiting('scheduleVisit') || isBeingBooked;
        return (
          <View style={this.style('container', this.props.style)}>
            <Form
              ref={this.setFormReference}
              about={this.props.visit?.id}
              fieldSpacing={this.styleProp('DEFAULT_PADDING') / 2}
            >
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
  BookingLayer,
);
