import type { QuestionRecord } from '#/core/records/question';
import type { VisitTypeSettings } from '#/core/records/visit-type';
import type { Platform } from '../area';
import type { Practice } from '../data/practice';
import type { User } from '../data/user';
import type { Membership, VisitType } from '../data/visit-type';

export interface NewVisitType extends Partial<Pick<VisitType, 'name' | 'description' | 'status'>> {
  /** Asked after the reason for the visit. */
  questions?: QuestionRecord[];
  settings?: VisitTypeSettings;
}

const REASON = { name: 'reason', label: 'What is the reason for your visit?', kind: 'text', required: true };

const STARTING_SETTINGS: VisitTypeSettings = {
  billing_default_price_cents: 4900,
  insurance_manual_price_cents: 2500,
  billing_require_credit_card: 'never',
  reassign_provider_enabled: true,
  scheduled_visits_cancelable_for_patients: true,
};

export function createVisitType({ data }: Platform, practice: Practice, fields: NewVisitType): VisitType {
  const { name = 'General Visit', description = '', status = 'published', questions = [], settings } = fields;
  const withID = (question: QuestionRecord) => ({ id: data.nextID(), ...question });
  return data.visitTypes.add({
    id: data.nextID(),
    practice_id: practice.id,
    name,
    description,
    status,
    active_intake_form: { id: data.nextID(), reasons: [withID(REASON)], descriptions: questions.map(withID) },
    settings: { ...STARTING_SETTINGS, ...settings },
  });
}

export function offerVisitType(
  { data }: Platform,
  visitType: VisitType,
  provider: User,
  settings: Membership['settings'] = {},
): void {
  data.memberships.add({ id: data.nextID(), visit_type_id: visitType.id, user_id: provider.id, settings });
}

export function findMembership({ data }: Platform, visitTypeID: unknown, providerID: unknown): Membership | undefined {
  return data.memberships.find(
    ({ visit_type_id, user_id }) => visit_type_id === Number(visitTypeID) && user_id === Number(providerID),
  );
}

/** The visit type's settings under those of the provider's membership. */
export function settingsFor(platform: Platform, visitTypeID: unknown, providerID: unknown): Membership['settings'] {
  return {
    ...platform.data.visitTypes.get(visitTypeID)?.settings,
    ...findMembership(platform, visitTypeID, providerID)?.settings,
  };
}
