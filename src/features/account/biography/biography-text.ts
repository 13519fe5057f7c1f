import type { UserRecord } from '#/core/records/user';
import { isFilled } from '#/core/utils/records';
import { type Locale, langTerm } from '#/locales/terms';
import type { BiographyAnswers } from './biography-questions';

/** Stands where an answer is missing, for the provider to fill in. */
const GAP = '…';

type Author = Pick<UserRecord, 'full_name' | 'gender'>;

/** A first text for a provider's biography: plain sentences in one paragraph. */
export function writeBiography(answers: BiographyAnswers, author: Author, locale: Locale): string {
  const isMale = author.gender === 'male';
  const heShe = langTerm(locale, isMale ? 'he' : 'she');
  const hisHer = langTerm(locale, isMale ? 'his' : 'her');
  const fullName = author.full_name ?? '';

  const join = (items: string[]) =>
    items.length < 2
      ? items.join('')
      : `${items.slice(0, -1).join(', ')}${langTerm(locale, 'list_and')}${items.at(-1)}`;
  const answersOf = (section: 'specialty' | 'hobbies') =>
    answers[section].map((group) => group[section]).filter(isFilled);

  function writeSpecialties(): string {
    const specialties = answersOf('specialty').join(', ');
    return specialties && langTerm(locale, 'is_a_specialties_specialist_who', { specialties });
  }

  function writeEducation(): string {
    const [education = {}] = answers.education;
    if (!Object.values(education).some(isFilled)) return '';
    return langTerm(locale, 'received_his_her_undergraduate_degree_from', {
      heShe,
      hisHer,
      undergraduateAlmaMater: education.undergraduateAlmaMater || GAP,
      undergraduateDegree: education.undergraduateDegree || GAP,
      medSchool: education.medSchool || GAP,
      medSchoolGradYear: education.medSchoolGradYear || GAP,
    });
  }

  function writeAwards(): string {
    const awards = answers.awards_and_recognition.flatMap(
      ({ awardsAndRecognition: award, awardsAndRecognitionYear: year }) => {
        if (!award) return [];
        return year ? langTerm(locale, 'award_in_year', { award, year }) : award;
      },
    );
    return awards.length > 0
      ? langTerm(locale, 'fullname_has_been_recognized_for_awards', { fullName, awards: join(awards) })
      : '';
  }

  function writeHobbies(): string {
    const hobbies = join(answersOf('hobbies'));
    return hobbies && langTerm(locale, 'heshe_enjoys_hobbies', { heShe, hobbies });
  }

  return `${fullName} ${writeSpecialties()}${writeEducation()}${writeAwards()}${writeHobbies()}`;
}
