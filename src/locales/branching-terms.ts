import type { FunctionTerm } from '#/framework/terms/term-types';

// These terms choose among several texts. The choice is the same in every language, so the tables give only the texts.

export function invalidDateTerm(texts: { withField: string; plain: string }): FunctionTerm<never, 'field'> {
  return ({ format, hasParams }) => (hasParams('field') ? format(texts.withField) : texts.plain);
}

export function uploadInfoTerm(texts: {
  withFileName: string;
  nameAndTime: string;
  timeOnly: string;
  nameOnly: string;
}): FunctionTerm<never, 'fileName' | 'fullName' | 'uploadedAt'> {
  return ({ format, hasParams }) => {
    if (hasParams('fileName', 'fullName', 'uploadedAt')) return format(texts.withFileName);
    if (hasParams('fullName', 'uploadedAt')) return format(texts.nameAndTime);
    if (hasParams('uploadedAt')) return format(texts.timeOnly);
    if (hasParams('fullName')) return format(texts.nameOnly);
    return undefined;
  };
}

/** With `mobile` the alert has a single button, so the question how to go on is left out. */
export function patientAlertTerm(texts: {
  message: string;
  question: string;
}): FunctionTerm<'first_name' | 'last_name', 'mobile'> {
  return ({ format, params }) => format(params.mobile ? texts.message : `${texts.message}\n${texts.question}`);
}
