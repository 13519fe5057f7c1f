import type { TextTermKey } from '#/locales/terms';

export type SectionID = 'education' | 'specialty' | 'awards_and_recognition' | 'hobbies';

interface Section {
  id: SectionID;
  testID: string;
  questions: readonly (readonly [name: string, label: TextTermKey])[];
  /** More than one group of these answers can be given. */
  repeats: boolean;
}

/** The steps of the generator, each with its questions. */
export const SECTIONS: readonly Section[] = [
  {
    id: 'education',
    testID: 'educationTab',
    repeats: false,
    questions: [
      ['undergraduateAlmaMater', 'where_did_you_get_your_undergraduate_degree'],
      ['undergraduateDegree', 'what_was_your_undergraduate_degree'],
      ['medSchool', 'where_did_you_go_to_medical_school'],
      ['medSchoolGradYear', 'what_year_did_you_graduate_from_medical_school'],
    ],
  },
  {
    id: 'specialty',
    testID: 'specialtyTab',
    repeats: true,
    questions: [['specialty', 'what_is_your_specialty']],
  },
  {
    id: 'awards_and_recognition',
    testID: 'awardsRecognitionsTab',
    repeats: true,
    questions: [
      ['awardsAndRecognition', 'first_award_or_recognition'],
      ['awardsAndRecognitionYear', 'when_did_you_receive_the_reward_or_recognition'],
    ],
  },
  {
    id: 'hobbies',
    testID: 'hobbiesTab',
    repeats: true,
    questions: [['hobbies', 'what_do_you_enjoy_doing_in_your_free_time']],
  },
];

/** One set of answers, by question. A missing one is not there. */
export type AnswerGroup = Readonly<Record<string, string | undefined>>;
export type BiographyAnswers = Readonly<Record<SectionID, readonly AnswerGroup[]>>;
