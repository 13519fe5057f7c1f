import type { AnswerGroup, BiographyAnswers } from './biography-questions';
import { writeBiography } from './biography-text';

const NONE: BiographyAnswers = { education: [{}], specialty: [{}], awards_and_recognition: [{}], hobbies: [{}] };
const JANE = { full_name: 'Jane Doe', gender: 'female' };

const SCHOOLS = {
  undergraduateAlmaMater: 'State University',
  undergraduateDegree: 'Biology',
  medSchool: 'City Medical School',
  medSchoolGradYear: '2003',
};
const award = (awardsAndRecognition?: string, awardsAndRecognitionYear?: string): AnswerGroup => ({
  awardsAndRecognition,
  awardsAndRecognitionYear,
});

test('all answers make one paragraph', () => {
  const answers: BiographyAnswers = {
    education: [SCHOOLS],
    specialty: [{ specialty: 'Dermatology' }],
    awards_and_recognition: [award('Teaching Award', '2015'), award('Research Prize', '2017')],
    hobbies: [{ hobbies: 'hiking' }, { hobbies: 'reading' }, { hobbies: 'chess' }],
  };
  expect(writeBiography(answers, JANE, 'en_US')).toBe(
    'Jane Doe is a Dermatology specialist who received her undergraduate degree from State University in Biology. ' +
      'After State University, she completed her medical school education at City Medical School in 2003. ' +
      'Jane Doe has been recognized for Teaching Award in 2015 and Research Prize in 2017. ' +
      'She enjoys hiking, reading and chess',
  );
});

test.each<[string, Partial<BiographyAnswers>, string]>([
  ['nothing', {}, 'Jane Doe '],
  [
    'no first school',
    { education: [{ ...SCHOOLS, undergraduateAlmaMater: undefined }] },
    'degree from … in Biology. After …, she completed her medical school education at City Medical School in 2003.',
  ],
  [
    'an award without its year, and a year alone',
    { awards_and_recognition: [award('A', 'Y'), award('B'), award(undefined, '2001'), award('C', 'Z')] },
    'recognized for A in Y, B and C in Z.',
  ],
])('each answer keeps its place: %s', (_case, answers, expected) => {
  expect(writeBiography({ ...NONE, ...answers }, JANE, 'en_US')).toContain(expected);
});
