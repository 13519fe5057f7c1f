/*
 * Adds to a host component what it needs to offer a practice's triggers and to send one of them.
 * Showing the modal only asks; on confirmation the send runs as an action, which gathers the data,
 * builds the request and passes it to the API. The small getters read the store and accept missing
 * records, so that `getTriggerData` can decide in one place whether enough is there. It also waits
 * for the health documents and prescriptions before the data are collected.
 */
import { mixinFactory } from '#/component/component-factory';
import type { AddressRecord } from '#/core/records/address';
import type { HealthDocument } from '#/core/records/health-record';
import type { PracticeRecord } from '#/core/records/practice';
import type { PrescriptionRecord } from '#/core/records/prescription';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import { isFilled, isRecord, type PlainRecord } from '#/core/utils/records';
import { parseURIParts } from '#/core/utils/url';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { collectTriggerData, TRIGGER_KEY_MAP, type TriggerDefinition, type TriggerKeyMap } from './trigger-data';
import { buildTriggerRequest } from './trigger-request';

type Maybe<Value> = Value | null | undefined;

export interface TriggerData {
  triggers: readonly TriggerDefinition[];
  trigger: TriggerDefinition;
  data: PlainRecord;
}

/**
 * The name and address are checked because triggers are found by the one and sent to the other;
 * the remaining members are read with care later on.
 */
const isDefinition = (value: unknown): value is TriggerDefinition =>
  isRecord(value) && typeof value.name === 'string' && typeof value.url === 'string';

/**
 * A preference that is missing or no list gives no triggers, and a broken entry is left out
 * without affecting its neighbours.
 */
const readDefinitions = (preference: unknown): TriggerDefinition[] =>
  Array.isArray(preference) ? preference.filter(isDefinition) : [];

/**
 * Sends what a practice's triggers name of the visit to the practice's own systems. The getters may be overridden; the
 * host's sheet has `boldText`, `triggerButton` and `triggerButtonCaption`.
 */
export const Triggers = mixinFactory(
  'Triggers',
  ({ Parent }) =>
    class Triggers extends Parent {
      getTriggerKeyMap(): TriggerKeyMap {
        return TRIGGER_KEY_MAP;
      }

      /**
       * The practice may be passed in, so that a caller which already holds it reads the triggers
       * of that same one. The filtered list is cached by the preference.
       */
      getTriggerPracticeTriggers(practice = this.getTriggerCurrentPractice()): TriggerDefinition[] {
        const preference = this.getStore(({ state, selectors }) =>
          selectors.getPracticePreferenceValue<unknown>(state, 'triggers', undefined, practice),
        );
        return this.memoize(readDefinitions, preference);
      }

      getTriggerCurrentPractice(): Maybe<PracticeRecord> {
        return this.getStore(({ state, selectors }) => selectors.getCurrentPractice(state));
      }

      getTriggerCurrentUser(): Maybe<UserRecord> {
        return this.getStore(({ state, selectors }) => selectors.getCurrentUser(state));
      }

      getTriggerCurrentVisit(): Maybe<VisitRecord> {
        return this.getStore(({ state, selectors }) => selectors.getCurrentVisit(state));
      }

      /**
       * Without a visit the user is looked up by undefined; whether a patient was found is checked
       * in `getTriggerData`.
       */
      getTriggerCurrentVisitPatient(visit: Maybe<VisitRecord>): Maybe<UserRecord> {
        return this.getStore(({ state, selectors }) => selectors.getUser(state, visit?.patient_id));
      }

      getTriggerCurrentVisitPatientAddress(patient: Maybe<UserRecord>): Maybe<AddressRecord> {
        return this.getStore(({ state, selectors }) => selectors.getUserAddress(state, patient));
      }

      /** With whatever was typed and has yet to be written. */
      getTriggerVisitPHI(visit: Maybe<VisitRecord>): Promise<HealthDocument | undefined> {
        return this.getHealthDocument(
          this.getStore(({ state, selectors }) => selectors.getVisitHealthRecord(state, visit)),
        );
      }

      getTriggerPatientPHI(patient: Maybe<UserRecord>): Promise<HealthDocument | undefined> {
        return this.getHealthDocument(
          this.getStore(({ state, selectors }) => selectors.findUserHealthRecord(state, patient)),
        );
      }

      async getTriggerPrescriptions(
        patient: Maybe<UserRecord>,
        visit: Maybe<VisitRecord>,
        practice: Maybe<PracticeRecord>,
      ): Promise<PrescriptionRecord[]> {
        const answer = await this.ombrixAPI('getPrescriptionsByVisitID', {
          patientID: patient?.id,
          practiceID: practice?.id,
          visitID: visit?.id,
        });
        const { savedPrescription, submittedPrescription } = answer.visit.prescription;
        // Saved prescriptions come before submitted ones. `getTriggerData` turns the whole list
        // round, so an override has to keep this order.
        return [...savedPrescription, ...submittedPrescription];
      }

      getTriggerByName(triggers: readonly TriggerDefinition[], name: string): TriggerDefinition | undefined {
        return triggers.find((trigger) => trigger.name === name);
      }

      /** Fails unless all that a definition may ask for is at hand. */
      async getTriggerData(name: string): Promise<TriggerData> {
        const practice = this.getTriggerCurrentPractice();
        const triggers = this.getTriggerPracticeTriggers(practice);
        const trigger = this.getTriggerByName(triggers, name);
        // Read once, before the first wait. The health document, patient and prescriptions are all
        // looked up from this visit, so they belong together even if another visit becomes current
        // meanwhile.
        const visit = this.getTriggerCurrentVisit();
        const visitPHI = await this.getTriggerVisitPHI(visit);
        const currentUser = this.getTriggerCurrentUser();
        const patient = this.getTriggerCurrentVisitPatient(visit);
        // The address is the one record that may be missing: it isn't part of the check below, and
        // its keys then find no value.
        const patientAddress = this.getTriggerCurrentVisitPatientAddress(patient) ?? undefined;
        const patientPHI = await this.getTriggerPatientPHI(patient);
        const prescriptions = await this.getTriggerPrescriptions(patient, visit, practice);
        const hasAll = [practice, trigger, visit, currentUser, patient].every(isFilled);
        // The single tests narrow the types for the code below and add the two health documents,
        // which `hasAll` doesn't cover. A name that matches no trigger fails here too.
        if (!hasAll || !practice || !trigger || !visit || !currentUser || !patient || !visitPHI || !patientPHI) {
          throw new Error('Required data not available');
        }

        // The attachment links are built on this endpoint; without it their value is an empty
        // text.
        const config = { zemloxEndpoint: this.getAPI().zemloxAPI.getHostConfiguration().ZEMLOX_ENDPOINT };
        const context = {
          config,
          currentUser,
          patient,
          patientAddress,
          patientPHI,
          practice,
          trigger,
          visit,
          visitPHI,
        };
        // Reverses a copy, since `reverse` works in place and an override may return a list that
        // it still uses. Saved a and b with submitted c are sent as c, b, a. Passing the map from
        // the getter lets a host add its own keys.
        const data = collectTriggerData(
          { ...context, prescriptions: [...prescriptions].reverse() },
          this.getTriggerKeyMap(),
        );
        return { triggers, trigger, data };
      }

      /**
       * Missing data reject before a request is built, so nothing is sent in part. Without a
       * version the definition's own counts.
       */
      async sendTriggerData(name: string, version?: number): Promise<unknown> {
        const { trigger, data } = await this.getTriggerData(name);
        return this.ombrixAPI('sendTriggerData', buildTriggerRequest(trigger, data, version));
      }

      /**
       * The action behind the name "sendTrigger" in `confirmTriggerSend`; it drops the receiver's
       * answer.
       */
      async sendTriggerAction(name: string, version?: number): Promise<void> {
        await this.sendTriggerData(name, version);
      }

      async confirmTriggerSend(name: string, host: string, version?: number): Promise<void> {
        const send = this.runNamedAction('sendTrigger', name, version);
        // Turns both outcomes into a flag, so that a failed send doesn't reject in the modal's
        // handler. Only a success is announced here.
        const isSent = await send.then(
          () => true,
          () => false,
        );
        if (isSent) this.showToastSuccess(this.langTerm('trigger_send_data_success_message', { url: host }));
      }

      /** Warns that health information leaves our service, and sends it on "Continue". */
      showTriggerSendModal(name: string, version?: number): void {
        // An unknown name shows no modal. The name, not the definition, is passed on, so the
        // trigger is looked up again when the user confirms.
        const trigger = this.getTriggerByName(this.getTriggerPracticeTriggers(), name);
        if (!trigger) return;
        const { host } = parseURIParts(trigger.url);
        this.showConfirmModal({
          title: null,
          message: this.langTerm('trigger_send_data_waring_modal_message', {
            // A function instead of a text lets the translated message hold the host as a bold
            // element.
            url: () => <AdvancedText style={this.style('boldText')}>{host}</AdvancedText>,
          }),
          denyButtonCaption: this.langTerm('cancel'),
          confirmButtonCaption: this.langTerm('continue'),
          buttonStyle: this.style('triggerButton'),
          buttonCaptionStyle: this.style('triggerButtonCaption'),
          onConfirm: () => this.confirmTriggerSend(name, host, version),
        });
      }
    },
);
