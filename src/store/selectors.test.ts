import type { InsuranceData } from '#/core/records/insurance';
import type { UserRecord } from '#/core/records/user';
import type { VisitPricing, VisitRecord } from '#/core/records/visit';
import { stateWith } from '#/testing/stored-state';
import { selectors as s } from './all-selectors';

const email = 'someone@example.test';
const PATIENT = 1;
const PROVIDER = 2;
const PRACTICE = 7;
const VISIT = 5;
const TYPE = 3;

const owned = (owner_type: string, owner_id: number | string, values: Record<string, unknown>) =>
  Object.entries(values).map(([name, value]) => ({ owner_type, owner_id, name, value }));
const ofPractice = (values: Record<string, unknown>) => owned('Practice', PRACTICE, values);
const ids = (records: { id: unknown }[]) => records.map(({ id }) => id);

/** A patient in a visit with a provider. */
const base = stateWith({
  data: {
    users: [
      { id: PATIENT, email, role: 'patient', primary_practice_id: PRACTICE, vault_health_doc_id: 'doc' },
      { id: PROVIDER, email, role: 'physician', is_available: true, is_scheduling_available: true },
    ],
    practices: [{ id: PRACTICE }],
    visits: {
      id: VISIT,
      obfuscated_id: 'x',
      state: 'scheduled',
      scheduled_at: '2020-03-02T10:00:00Z',
      patient_id: PATIENT,
      preferred_physician_id: PROVIDER,
      practice_id: PRACTICE,
      visit_type_id: TYPE,
    },
    visit_types: [{ id: TYPE, billing_default_price_cents: 5000, insurance_manual_price_cents: 2000 }],
    visit_type_memberships: [{ id: 1, visit_type_id: TYPE, user_id: PROVIDER }],
    session: { currentUserID: PATIENT, masterUserID: PATIENT, visit: { visitID: VISIT } },
  },
});
const withData = (data: NonNullable<Parameters<typeof stateWith>[0]['data']>, state = base) =>
  stateWith({ data }, state);

describe.each(Object.entries(s))('%s', (name, selector) => {
  const argumentLists = name === 'getVisits' ? [[], [Boolean]] : [[], [null], ['x'], ['missing']];

  test('never throws, and keeps its result while its inputs stand', () => {
    for (const state of [stateWith({}), stateWith({ ui: null, data: null }), base]) {
      const touched = stateWith({ ui: { forceFullUpdateCounter: 1 } }, state);
      for (const args of argumentLists) {
        const result: unknown = Reflect.apply(selector, undefined, [state, ...args]);
        expect(Reflect.apply(selector, undefined, [touched, ...args])).toBe(result);
      }
    }
  });
});

describe('preferences', () => {
  const layered = withData({
    preferences: [
      ...ofPractice({ a: 'practice', b: 'practice', c: 'practice', d: 'practice', locale: 'en_US' }),
      ...owned('Visit', VISIT, { b: 'visit', c: 'visit', d: 'visit' }),
      ...owned('User', PROVIDER, { d: 'provider' }),
      ...owned('User', PATIENT, { a: 'patient', locale: 'es_MX' }),
      ...owned('Practice', String(PRACTICE), { e: 'another owner' }),
    ],
    visit_types: [{ id: TYPE, preferences: owned('VisitType', TYPE, { c: 'type', d: 'type' }) }],
  });

  test("the later level wins, and a patient's user level is the visit's provider", () => {
    const values = ['a', 'b', 'c', 'd', 'e'].map((name) => s.getPreferenceValue(layered, name, 'default'));
    expect(values).toEqual(['practice', 'visit', 'type', 'provider', 'default']);
    expect(s.getPreferences(layered).d?.value).toBe('provider');
    expect(s.getVisitPreferences(layered).map(({ name }) => name)).toEqual(['b']);
    expect(s.getPreferenceValue(layered, 'd', '', null, -1, -1, -1)).toBe('practice');
  });

  test("the narrower forms read the practice and the user's own records", () => {
    expect(s.getPracticePreferenceValue(layered, 'd')).toBe('practice');
    expect(s.getUserPreferenceValue(layered, 'locale')).toBe('es_MX');
    expect(s.getUserPreferenceValue(layered, 'c')).toBe('practice');
    expect(s.getVerbiageValue(layered, 'a')).toBeUndefined();
  });

  test.each([
    [false, 'a', false],
    [0, 'a', 0],
    ['  ', 'a', 'default'],
    [[], 'a', 'default'],
    [[''], 'a', 'default'],
    [{ symbol: '$' }, 'a.symbol', '$'],
  ])('the value %j read as %s gives %j', (value, name, expected) => {
    expect(s.getPreferenceValue(withData({ preferences: ofPractice({ a: value }) }), name, 'default')).toBe(expected);
  });

  test("a membership's setting wins over the visit type's unless it is blank", () => {
    const state = withData({
      visit_types: [{ id: TYPE, sip_enabled: true, billing_require_credit_card: 'never' }],
      visit_type_memberships: [{ id: 1, sip_enabled: false, billing_require_credit_card: ' ', status: 'on' }],
    });
    const read = (name: string) => s.getVisitTypePreference(state, name, 'default');
    expect(['sip_enabled', 'billing_require_credit_card', 'status'].map(read)).toEqual([false, 'never', 'default']);
  });

  test('analytics gets some preferences under other names', () => {
    const state = withData({ preferences: ofPractice({ accept_first_available: true, custom_styles: null, x: 1 }) });
    expect(s.getMetricsConfig(state).config).toEqual({
      accepts_first_available: true,
      insurance_enabled: false,
      chart_question_templates: false,
      chart_questions: false,
      patient_health_conditions: false,
      request_questions: false,
      using_custom_styles: true,
      x: 1,
    });
  });
});

describe('prices', () => {
  const supported = { accept_supported_insurance: true };
  const insured = { trading_partner_id: 'p' };
  const valid = { validated: true, invalid: false };
  const priced = (invoice: VisitPricing['invoice']) => ({ success: true, total: '12.5', invoice });

  type Validation = UserRecord['insurance_validation_result'];
  test.each<[string, number | undefined, object, InsuranceData?, Validation?, VisitPricing?]>([
    ['cash', 50, {}, insured],
    ['cash', 50, supported, { no_insurance: true }],
    ['manual', 20, { accept_manual_insurance: true }, insured],
    ['manual', 20, supported, { trading_partner_name: 'Other' }],
    ['cash', 50, supported, insured],
    ['ambiguous', 50, { ...supported, validate_insurance: true }, insured],
    ['failure', 50, { require_validated_insurance: true }, insured, { validated: true }],
    ['pending', undefined, supported, insured, valid],
    ['ambiguous', 50, supported, insured, valid, priced({ copay: 5 })],
    ['supported', 12.5, supported, insured, valid, priced({ copay: 5, coinsurance: 0 })],
    ['supported', 12.5, supported, insured, valid, priced({ fixed_price: 0 })],
  ])('%s at %s with %j, %j, %j, %j', (...[flow, price, preferences, insurance, validation, pricing]) => {
    const state = withData({
      preferences: ofPractice({ ...preferences }),
      phi: { id: 'doc', vaultID: 'v', document: { insurance } },
      users: { id: PATIENT, insurance_last_validated_at: '2020-01-01', insurance_validation_result: validation },
      visits: { id: VISIT, pricing },
    });
    expect(s.getVisitPriceFlow(state, 'x')).toBe(flow);
    expect(s.getVisitPricing(state, VISIT)?.price).toBe(price);
    expect(s.getVisitBillingRequired(state, VISIT)).toBe(true);
  });

  test.each([
    ['before another number was saved', '2020-01-01T12:00:00Z', false],
    ['while it was saved', '2020-01-02T12:01:00Z', false],
    ['long after', '2020-01-02T15:00:00Z', true],
  ])('what was validated %s counts for that number: %s, %s', (_name, insurance_last_validated_at, expected) => {
    const insurance = { ...insured, unverified_since: Date.parse('2020-01-02T12:00:00Z') };
    const state = withData({
      phi: { id: 'doc', vaultID: 'v', document: { insurance } },
      users: { id: PATIENT, insurance_last_validated_at, insurance_validation_result: valid },
    });
    expect(s.getUserInsuranceIsValidated(state, PATIENT)).toBe(expected);
  });

  test("a provider's free visit needs no card, also before the visit exists", () => {
    const state = withData({ visit_type_memberships: [{ id: 1, billing_default_price_cents: 0 }] });
    const draft = { patientID: PATIENT, providerID: PROVIDER, visitTypeID: TYPE };
    expect(s.getVisitPricing(state, draft)).toEqual({ price: 0, priceFormatted: '$0.00' });
    expect(s.getVisitBillingRequired(state, draft)).toBe(false);
  });

  test.each([
    [PROVIDER, true],
    [PATIENT, false],
    [{ id: 9, roles: [{ role: 'Owner', rolable_type: 'Practice' }] }, true],
    [{ id: 9, roles: [{ role: 'customeradmin' }] }, false],
    [{ id: 9, roles: [{ role: 'observer', rolable_type: 'Visit', rolable_id: VISIT }] }, true],
    [{ id: 9, roles: [{ role: 'observer', rolable_type: 'Visit', rolable_id: 6 }] }, false],
  ])('%j may charge: %s', (user, expected) => {
    expect(s.isUserAbleToChargeCurrentVisit(base, user)).toBe(expected);
  });
});

describe('people', () => {
  test('dependents need an e-mail address, and those with a pending match a code', () => {
    const dependent = { role: 'patient', is_dependent: true, creator_user_id: PATIENT };
    const state = withData({
      users: [
        { id: 10, email, ...dependent },
        { id: 11, email, ...dependent, pending_integration_id: 4 },
        { id: 12, ...dependent },
        { id: 13, email, ...dependent, creator_user_id: 99 },
      ],
    });
    const { session } = state.data;
    for (const currentUserID of [PATIENT, 10]) {
      const shown = { ...state, data: { ...state.data, session: { ...session, currentUserID } } };
      expect(ids(s.getGuarantorAndDependents(shown))).toEqual([PATIENT, 10, 11]);
    }
    expect(ids(s.getUsersForMFA(state))).toEqual([11]);
  });

  test("a user's id is never taken for an address's", () => {
    const state = withData({
      addresses: [
        { id: PATIENT, state: 'TX' },
        { id: 40, state: 'NY' },
      ],
    });
    expect(s.getCurrentUserAddress(state)).toBeUndefined();
    expect(s.getUserAddress(state, { id: PATIENT, address_ids: [40] })?.state).toBe('NY');
  });

  test('a visit type offers its members, and the first available is forced only at equal copays', () => {
    const other = { id: 20, email, role: 'physician', is_available: true, estimated_wait: 3 };
    const state = withData({
      users: [other, { ...other, id: 21 }],
      visit_types: [{ id: TYPE, force_first_available: true }],
      visit_type_memberships: [
        { id: 1, unschedulable_for_patients: true },
        { id: 2, visit_type_id: TYPE, user_id: 20 },
      ],
    });
    expect(s.getCurrentVisitTypeProviders(state)).toMatchObject([{ is_scheduling_available: false }, { id: 20 }]);
    expect(s.getFirstAvailableProvider(state)?.id).toBe(20);
    expect(s.shouldForceFirstAvailable(state)).toBe(true);

    const dearer = withData({ users: { id: 20, copay: [{ patient_id: PATIENT, copay_object: { price: 9 } }] } }, state);
    expect(s.shouldForceFirstAvailable(dearer)).toBe(false);
  });

  test("the patient and the provider attend their own visit, and other visits' guests don't", () => {
    const state = withData({
      visit_attendees: [
        { id: 1, visit_id: VISIT, user_id: 30, status: 'waiting_for_permission' },
        { id: 2, visit_id: 6, user_id: 31, status: 'allowed' },
        { id: 'patient:5', visit_id: VISIT, muteAudio: true },
      ],
    });
    expect(ids(s.getVisitAttendees(state, 'x'))).toEqual(['patient:5', 'provider:5', 1]);
    expect(s.getAllowedVisitAttendeesWithUsers(state, VISIT).map(({ user }) => user?.id)).toEqual([PATIENT, PROVIDER]);
    expect(s.getVisitAttendeeForCurrentUser(state, VISIT)).toMatchObject({ muteAudio: true, status: 'allowed' });
    expect(s.getVisitAttendees(state, 6)).toEqual([]);
  });

  test('specialties hold the practices that serve the state', () => {
    const tag = (label: string, priority: number) => ({ label, priority, display: true });
    const state = withData({
      practices: [{ id: 8, locations_served: { state: ['TX'] } }, { id: 9 }, { id: 10 }],
      preferences: [
        ...ofPractice({ tags: [tag('Skin', 2), tag('Heart', 1), { label: 'Hidden' }] }),
        ...owned('Practice', 8, { tags: [tag('Skin', 2)] }),
        ...owned('Practice', 9, { tags: [tag('Skin', 0)] }),
        ...owned('Practice', 10, { tags: false }),
      ],
    });
    const groups = (excluded?: number) =>
      s.getPracticeTags(state, 'NY', excluded).map(({ label, practices }) => [label, ...ids(practices)]);
    expect(groups()).toEqual([
      ['Heart', 7],
      ['Skin', 7, 9],
    ]);
    expect(groups(PRACTICE)).toEqual([['Skin', 9]]);
  });
});

describe('visits', () => {
  test('visit types with providers come first, and only a single one is current by itself', () => {
    const state = withData({
      visit_types: [
        { id: TYPE, name: 'alpha' },
        { id: 4, name: 'beta', has_available_providers: true },
        { id: 5, name: 'Alpha' },
      ],
    });
    expect(s.getVisitTypes(state).map(({ name }) => name)).toEqual(['beta', 'Alpha', 'alpha']);
    expect([s.getCurrentVisitTypeID(base), s.getCurrentVisitTypeID(state)]).toEqual([TYPE, undefined]);
  });

  describe("a provider's next patient", () => {
    const waits = (id: number, preferred_physician_id: number | null, more?: Partial<VisitRecord>): VisitRecord => {
      return { id, state: 'submitted', created_at: `2020-01-01T10:0${id}:00Z`, preferred_physician_id, ...more };
    };
    const forAnybody = { prefers_first_available: true };
    const onCall = { available_last_confirmed_at: '2020-01-01T09:00:00Z' };
    const anothers = waits(1, 30);

    test.each<[string, number | undefined, VisitRecord[], Partial<UserRecord>]>([
      ["their own, not a colleague's", 3, [anothers, waits(3, PROVIDER)], onCall],
      ["nobody while only a colleague's waits", undefined, [anothers], onCall],
      ['whoever has no provider yet', 2, [waits(2, null), waits(3, PROVIDER)], onCall],
      ['whoever wants the first who is free', 2, [anothers, waits(2, 30, forAnybody), waits(3, PROVIDER)], onCall],
      ['their own while off call', 3, [waits(2, 30, forAnybody), waits(3, PROVIDER)], {}],
      [
        "not a colleague's appointment, whatever was asked for before",
        3,
        [waits(2, 30, { ...forAnybody, scheduled_at: '2020-01-01T10:00:00Z' }), waits(3, PROVIDER)],
        onCall,
      ],
      ['nobody for a scheduler', undefined, [waits(2, 30, forAnybody)], { ...onCall, role: 'scheduler' }],
    ])('is %s', (_who, expected, visits, user) => {
      const users = user && [{ ...user, id: PROVIDER }];
      expect(s.getNextActiveVisit(withData({ users, visits, session: { currentUserID: PROVIDER } }))?.id).toBe(
        expected,
      );
    });
  });

  test('history is ordered by instants, not by their texts', () => {
    const done = (id: number, completed_at?: string) => ({ id, state: 'paid', patient_id: PATIENT, completed_at });
    const state = withData({
      visits: [done(10), done(11, '2020-01-01T12:00:00Z'), done(12, '2020-01-01T09:00:00-05:00')],
    });
    expect(ids(s.getPatientVisitHistory(state, PATIENT))).toEqual([12, 11, 10]);
  });

  test.each([
    [30, '10:30'],
    ['45', '10:45'],
    [0, '10:15'],
    [-10, '10:15'],
    ['', '10:15'],
  ])("a scheduled visit lasts its provider's duration: %j until %s", (estimated_duration_in_minutes, end) => {
    const state = withData({ preferences: owned('User', PROVIDER, { estimated_duration_in_minutes }) });
    const [visit] = s.getScheduledVisitsWithDetails(state);
    expect(visit?.end.toISOString()).toBe(`2020-03-02T${end}:00.000Z`);
    expect(visit).toMatchObject({ completed: true, patient: { id: PATIENT }, provider: { id: PROVIDER } });
  });

  test("a partner's visit lasts as long as the partner's do, unless its provider has a length of their own", () => {
    const lasting = (type: string, id: number, value: number) =>
      owned(type, id, { estimated_duration_in_minutes: value });
    const lengths = [...lasting('Practice', PRACTICE, 15), ...lasting('Practice', 99, 30)];
    const visit = { preferred_physician_id: PROVIDER, practice_id: 99 };
    const lengthWith = (...own: typeof lengths) =>
      s.getEstimatedDuration(withData({ preferences: [...lengths, ...own] }), visit);
    expect([lengthWith(), lengthWith(...lasting('User', PROVIDER, 45))]).toEqual([30, 45]);
  });

  test('the patient picks the time of a visit that waits for confirmation', () => {
    const state = withData({ visits: { id: VISIT, needs_patient_confirmation: true } });
    expect([base, state].map(s.getCurrentVisitScheduledTimeCanSelect)).toEqual([false, true]);
  });

  test.each([
    [-5, 77],
    [-300, 77],
    ['-05:00', 77],
    [0, null],
  ])('the external appointment at the offset %j is %j', (offset, expected) => {
    const appointments = [{ date: '03/01/2020', starttime: '21:30', appointmentid: 77 }];
    const state = withData({
      users: { id: PROVIDER, integration_schedulability: { offset, appointments } },
      session: { visit: { scheduledAt: '2020-03-02T02:30:00Z' } },
    });
    expect(s.getCurrentVisitAthenaAppointmentID(state)).toBe(expected);
  });

  test('chat messages are interleaved by time and marked in runs', () => {
    const at = (...minutes: number[]) => ({
      messages: minutes.map((minute) => ({ datetime: `2020-01-01T10:0${minute}:00Z`, message: String(minute) })),
    });
    const chatRecords = [
      { user_id: PATIENT, document: at(1, 2, 4) },
      { user_id: PROVIDER, document: at(3) },
      { user_id: 30 },
    ];
    const messages = s.getChatMessages(withData({ session: { visit: { chatSession: { chatRecords } } } }));
    expect(messages.map(({ message, isMine, hasName, hasAvatar }) => [message, isMine, hasName, hasAvatar])).toEqual([
      ['1', true, true, false],
      ['2', true, false, true],
      ['3', false, true, true],
      ['4', true, true, true],
    ]);
  });

  test('the intake form carries the earlier answers', () => {
    const descriptions = [
      { name: 'fever', value: true },
      { name: 'note', kind: 'message', value: 'Hi' },
      { name: 'age', value: 1 },
    ];
    const state = withData({
      visit_types: { id: TYPE, active_intake_form: { reasons: [{ name: 'reason' }], descriptions } },
      session: {
        visit: {
          questions: {
            reason: { name: 'reason', response: { response: 'Cough' } },
            description: [
              { name: 'fever', response: false },
              { name: 'note', response: 'x' },
              { name: 'age', response: '' },
            ],
          },
        },
      },
    });
    const form = s.getCurrentVisitIntakeForm(state);
    expect(form.map(({ value }) => value)).toEqual(['Cough', false, 'Hi', 1]);
    expect(form[0]).toMatchObject({ isReason: true, kind: 'text' });
  });

  test('each question has its own answer, whatever the practice has called it', () => {
    const explain = { name: 'explain', label: 'If yes, please explain' };
    const reasons = [
      { name: 'complaint', isReason: true },
      { name: 'reason', label: 'Since when?' },
    ];
    const descriptions = [explain, { label: 'Height' }, explain, { name: '', label: 'Weight' }, { mask: 256 }];
    const answer = (name: string | undefined, label: string, response: string) => ({ name, label, response });
    const questions = [
      { name: 'reason', response: 'Cough' },
      answer('reason', 'Since when?', 'May'),
      answer('explain', explain.label, 'Warfarin'),
      answer('explain', explain.label, 'Knee, 2019'),
      answer('', 'Weight', '70 kg'),
    ];
    const state = withData({
      visit_types: { id: TYPE, active_intake_form: { reasons, descriptions } },
      session: { visit: { questions } },
    });
    const form = s.getCurrentVisitIntakeForm(state);
    expect(form.map(({ value }) => value)).toEqual(['Cough', 'May', 'Warfarin', undefined, 'Knee, 2019', '70 kg']);
    expect(form.filter(({ isReason }) => isReason)).toMatchObject([{ name: 'reason', value: 'Cough' }]);
  });

  test.each([
    [PATIENT, PATIENT],
    [PROVIDER, 8],
  ])('the chart that %s sees is not that of the visit opened last', (currentUserID, expected) => {
    const users = [PATIENT, 7, 8].map((id) => ({ id, role: 'patient', email: `${id}@example.test` }));
    const state = withData({
      users: [...users, { id: PROVIDER, role: 'physician', email: 'doc@example.test' }],
      session: { currentUserID, selectedUserID: 8, visit: { patientID: 7 } },
    });
    expect(s.getChartPatient(state)?.id).toBe(expected);
  });

  test.each([
    ['alone', PATIENT, [], null, undefined],
    ['with a child, asking for herself', PATIENT, [7], null, PATIENT],
    ['acting for her child', 7, [7], null, 7],
    ["with the child's visit at hand", PATIENT, [7], 7, 7],
    ["a guest in somebody else's visit", PATIENT, [7], 8, undefined],
  ])('whose visit it is needs telling only in a family: %s', (_who, currentUserID, children, patientID, expected) => {
    const person = (id: number) => ({ id, role: 'patient', email: `${id}@example.test` });
    const dependents = children.map((id) => ({ ...person(id), is_dependent: true, creator_user_id: PATIENT }));
    const state = withData({
      users: [person(PATIENT), person(8), ...dependents],
      session: { masterUserID: PATIENT, currentUserID, visit: { visitID: null, obfuscatedID: null, patientID } },
    });
    expect(s.getFamilyPatient(state)?.id).toBe(expected);
  });

  test.each(['misc_question', 'misc_questions'])('a practice has its questionnaire under %s', (name) => {
    const questions = [{ label: 'Do you smoke?' }];
    const state = withData({ practices: [{ id: PRACTICE, [name]: { questions } }] });
    expect(s.getCurrentPracticeMiscQuestions(state)).toEqual(questions);
  });

  test("the visit type's required history replaces the account's only when asked", () => {
    const state = withData({
      users: { id: PATIENT, health_record_enabled_items: ['allergies'] },
      visit_types: { id: TYPE, phi_require_health_record: ['conditions'] },
    });
    expect(s.isHealthRecordRequired(state, 'allergies_medications')).toBe(true);
    expect(s.isHealthRecordRequired(state, 'allergies_medications', true)).toBe(false);
    expect(s.isHealthRecordRequired(state, [null, 'Conditions'], true)).toBe(true);
  });

  test("a chart shows also what the type and the provider of that patient's visit ask for", () => {
    const state = withData({
      users: { id: PATIENT, health_record_enabled_items: ['allergies'] },
      visit_types: { id: TYPE, phi_require_health_record: ['conditions'] },
      visit_type_memberships: { id: 1, phi_require_health_record: ['medications'] },
      // Left over from another request.
      session: { currentVisitTypeID: 99 },
    });
    expect(s.getChartItems(state, PATIENT)).toEqual(['allergies', 'medications', 'conditions']);
    expect(s.getChartItems(state, 8)).toEqual(['allergies']);
  });
});
