import type { PageName } from '#/component/route-names';
import type { IconName } from '#/core/icons/icon-map';
import type { TextTermKey } from '#/locales/terms';
import type { EntryArgs } from '#/navigation/route-entry';
import { isAnswered, readSection } from './health-lists';

type SectionName =
  'GeneralAllergies' | 'MedicationAllergies' | 'MedicalConditions' | 'FamilyHistory' | 'Medications' | 'Procedures';

export interface ChartSection {
  /** Of its pages: "…QuestionPage" asks whether there is anything to list, "…Page" lists it. */
  name: SectionName;
  title: TextTermKey;
  /** In the health history. */
  key: string;
  itemName: TextTermKey;
  itemNamePlural: TextTermKey;
  icon: IconName;
  question: TextTermKey;
}

/** In the order in which a request asks about them. */
export const CHART_SECTIONS: readonly ChartSection[] = [
  {
    name: 'GeneralAllergies',
    title: 'allergies_general',
    key: 'allergies_general',
    itemName: 'allergy',
    itemNamePlural: 'allergies',
    icon: 'allergies',
    question: 'ask_about_allergies',
  },
  {
    name: 'MedicationAllergies',
    title: 'allergies_medications',
    key: 'allergies_medications',
    itemName: 'medication_allergy',
    itemNamePlural: 'allergies_medications',
    icon: 'pill',
    question: 'ask_about_medication_allergies',
  },
  {
    name: 'MedicalConditions',
    title: 'medical_conditions',
    key: 'conditions',
    itemName: 'medical_condition',
    itemNamePlural: 'medical_conditions',
    icon: 'heart-pulse',
    question: 'ask_about_conditions',
  },
  {
    name: 'FamilyHistory',
    title: 'family_history',
    key: 'family_history',
    itemName: 'known_condition',
    itemNamePlural: 'known_conditions',
    icon: 'family',
    question: 'ask_about_family_history',
  },
  {
    name: 'Medications',
    title: 'medications',
    key: 'medications',
    itemName: 'medication',
    itemNamePlural: 'medications',
    icon: 'pill-bottle',
    question: 'ask_about_medications',
  },
  {
    name: 'Procedures',
    title: 'medical_procedures',
    key: 'procedures',
    itemName: 'procedure',
    itemNamePlural: 'procedures',
    icon: 'blood-infusion',
    question: 'ask_about_procedures',
  },
];

/** The page that follows all pages of the section. */
export function getPageAfter(section: ChartSection): PageName {
  const next = CHART_SECTIONS[CHART_SECTIONS.indexOf(section) + 1];
  return next ? `${next.name}QuestionPage` : 'MiscQuestionsPage';
}

/** Whether the practice is known to have no questionnaire. Until it has loaded, nobody can tell. */
function asksNothing({ state, selectors }: Pick<EntryArgs, 'state' | 'selectors'>): boolean {
  const practice = selectors.getCurrentPractice(state);
  const isKnown = practice?.misc_question !== undefined || practice?.misc_questions !== undefined;
  return isKnown && selectors.getCurrentPracticeMiscQuestions(state).length === 0;
}

/** A `shouldMount`: a request asks for what is required and not answered yet. On the way back it shows all of that. */
export function questionsShouldMountFactory(key: string) {
  return async ({ direction, force, state, selectors, app }: EntryArgs): Promise<boolean> => {
    if (force) return true;
    if (!selectors.isHealthRecordRequired(state, key, true)) return false;
    if (key === 'questions' && asksNothing({ state, selectors })) return false;
    if (direction === 'back') return true;
    const record = selectors.getCurrentUserHealthRecord(state);
    const document = record && (await app.getHealthDocument(record, { awaitingState: false }).catch(() => undefined));
    return !isAnswered(readSection(document, key));
  };
}
