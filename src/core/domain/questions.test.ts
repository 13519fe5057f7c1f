/*
 * Checks how `pairAnswers` matches answers to questions that share one name. Each answer's
 * response repeats its label, so the expected list shows which answer every question received.
 */
import { pairAnswers } from './questions';

const asked = (label: string) => ({ name: 'explain', label });
const answered = (label: string) => ({ name: 'explain', label, response: label });

// In the last row "Surgery?" is claimed by label first, which leaves "Allergies?" to the reworded
// question by name.
test.each([
  ['in another order', ['Allergies?', 'Surgery?'], ['Surgery?', 'Allergies?'], ['Allergies?', 'Surgery?']],
  ['of which the first is new', ['Allergies?', 'Surgery?'], ['Surgery?'], [undefined, 'Surgery?']],
  ['worded anew', ['Any allergies?', 'Surgery?'], ['Allergies?', 'Surgery?'], ['Allergies?', 'Surgery?']],
])('questions of one name %s keep their own answers', (_case, questions, answers, expected) => {
  const { own } = pairAnswers(questions.map(asked), answers.map(answered));
  expect(own.map((answer) => answer?.response)).toEqual(expected);
});
