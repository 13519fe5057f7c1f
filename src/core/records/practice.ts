import type { AddressRecord } from './address';
import type { ID } from './id';
import type { QuestionRecord } from './question';
import type { TraitableRecord } from './traitable';
import type { UserRecord } from './user';
import type { VisitTypeRecord } from './visit-type';

export interface PracticeBranding {
  /** Hexadecimal digits without a leading "#". */
  primary_accent_color?: string | null;
  secondary_accent_color?: string | null;
  favicon?: string | null;
  logo?: string | null;
}

export interface TemplateQuestionConfig extends Omit<QuestionRecord, 'options'> {
  /** A validator specification; "required" unless given. */
  validate?: string | null;
  /** How the two answers of a "boolean" read in the form, and in the note. */
  yes_label?: string;
  no_label?: string;
  yes_output?: string;
  no_output?: string;
  options?: readonly { label?: string; output?: string }[] | null;
  /** Of an "esignature": the HTML below the form, with a place for the name. */
  output?: string | null;
}

export interface TemplateQuestion {
  kind?: string;
  config?: TemplateQuestionConfig;
}

/** A ready text for a note, or with the kind "robust" a form whose answers fill in its `output`. */
export interface ChartTemplate {
  id: ID;
  kind?: string;
  label?: string;
  output?: string | null;
  questions?: TemplateQuestion[];
}

export interface ChartQuestion extends QuestionRecord {
  links_to_patient_details?: boolean;
  own_summary_page?: boolean;
  templates?: ChartTemplate[];
}

export interface Questionnaire {
  id?: ID;
  name?: string;
  default?: boolean;
  questions?: QuestionRecord[];
}

export interface VisitSurvey extends Questionnaire {
  /** HTML. */
  message?: string | null;
  social?: boolean;
  social_share_message?: string | null;
}

export interface SubscriptionPlan {
  id: ID;
  name?: string;
  external_url_when_exhausted?: string | null;
}

/** The suggestions offered for each section of the health history. */
export type HealthHistoryOptions = Record<string, (string | { label: string; kind?: string })[] | undefined>;

/** An entry of the practice preference `tags`: a specialty under which the practice is listed. */
export interface PracticeTag {
  label?: string;
  display?: boolean | string;
  priority?: number;
  description?: string;
  icon?: string;
}

export interface PracticeRecord {
  id: ID;
  name?: string;
  handle?: string;
  kind?: string | null;
  owner_id?: ID;
  phone?: string | null;
  office?: string | null;
  fax?: string | null;
  contact_phone?: string | null;
  business_hours?: string | null;
  url?: string | null;
  facebook?: string | null;
  twitter?: string | null;
  youtube?: string | null;
  hostname?: string | null;
  env?: string;

  address?: AddressRecord | null;
  addresses?: AddressRecord[];
  address_id?: ID | null;
  address_ids?: ID[];
  /** `asterisk`: every location is served. */
  locations_served?: { state?: string[]; asterisk?: boolean } | null;
  /** Every patient must say where they are. */
  always_geoblock?: boolean;

  standalone?: boolean;
  parent_practice_id?: ID | null;
  parent_practice_handle?: string | null;
  /** Ids after the version-2 translator, records before it. */
  child_practices?: (ID | PracticeRecord)[] | null;
  member_ids?: ID[];
  members_meta?: UserRecord[];
  organization_providers_ids?: ID[];

  logo?: string | null;
  branding?: PracticeBranding | null;
  is_branded?: boolean;
  is_fully_branded?: boolean;
  custom_styles?: unknown;
  background_images?: string | null;
  available_apps?: Record<string, { protocol?: string; buy_url?: string }>;

  preferences?: TraitableRecord[];
  verbiages?: TraitableRecord[];
  custom_terms?: boolean;
  video_solution?: string | null;
  has_integration?: boolean | null;
  /** With "stripe", cards go to the processor alone, and the server gets its tokens. */
  payment_account_processor?: string | null;
  allow_availability_provider_search?: boolean;
  allow_scheduling_provider_search?: boolean;
  coverage_plan_options?: { payer_name: string; has_custom_fields: boolean }[];
  subscription_plans?: SubscriptionPlan[];
  visit_types?: VisitTypeRecord[];

  default_phh_template?: { phh?: HealthHistoryOptions } | null;
  chart_questions?: ChartQuestion[];
  visit_survey?: VisitSurvey | null;
  misc_questions?: Questionnaire | null;
  /** The name that version-3 answers give the questionnaire. */
  misc_question?: Questionnaire | null;
  intake_form?: { id?: ID; name?: string; default?: boolean; reason?: QuestionRecord; description?: QuestionRecord[] };
}
