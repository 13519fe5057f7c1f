import type { IntakeForm } from '#/core/records/question';
import type { VisitTypeSettings } from '#/core/records/visit-type';

export interface VisitType {
  id: number;
  practice_id: number;
  name: string;
  description: string;
  status: 'published' | 'draft';
  active_intake_form: IntakeForm;
  settings: VisitTypeSettings;
}

/** That a provider offers a visit type. Its settings override the type's. */
export interface Membership {
  id: number;
  visit_type_id: number;
  user_id: number;
  settings: VisitTypeSettings & { unschedulable_for_patients?: boolean };
}
